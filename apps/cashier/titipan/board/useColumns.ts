import { useMemo, useRef } from 'react';
import { useT } from '../../i18n/I18nProvider';
import type { BoardFilter, filterColumns } from './boardRules';
import type { BoardColumn } from './boardViews';
import type { Goods } from './goods';
import { byWaiting, shelfRow, wordedOnce, workRow, workSections } from './goodsWords';
import type { useMoves, WorkGoods } from './useMoves';
import type { NextStep } from './useNextStep';
import type { useWords } from './useWords';

/** What must be done, and what waits for its customer. A row is worded anew only when something of it has changed. */
export function useColumns(
  shown: ReturnType<typeof filterColumns>,
  about: {
    query: string;
    filter: BoardFilter;
    /** Null until anything is known. */
    goods: readonly Goods[] | null;
    words: ReturnType<typeof useWords>;
    stepOf: (each: Goods) => NextStep | null;
    once: ReturnType<typeof useMoves>['once'];
    onMoveIn: () => void;
  },
): BoardColumn[] {
  const { query, filter, goods, words, stepOf, once, onMoveIn } = about;
  const t = useT();
  const startNow = useRef(stepOf);
  startNow.current = stepOf;

  const rowOf = useMemo(() => {
    const act = (each: Goods) => {
      const now = startNow.current(each);
      return now ? { label: now.label, run: () => startNow.current(each)?.run() } : undefined;
    };
    const ready = (each: WorkGoods, undo: (() => void) | null) => ({
      when: words.t('titipanBoard.ready'),
      ground: undefined,
      act: undo ? { label: words.t('titipanBoard.undo'), run: () => once(each.order_id, undo) } : undefined,
    });
    return {
      work: wordedOnce((each: WorkGoods) => ({
        ...workRow(each, words, act(each)),
        ...(each.undo !== undefined && ready(each, each.undo)),
      })),
      shelf: wordedOnce((each) => shelfRow(each, words)),
    };
  }, [words, once]);
  const isKnown = goods !== null;
  const isFirst = goods?.length === 0;
  return useMemo((): BoardColumn[] => {
    const shelf = [...shown.ready].sort(byWaiting);
    const isOnItsWay = shown.started.some(({ undo }: WorkGoods) => undo !== undefined);
    const found = query === '' && filter === null ? [] : shown.collected;
    const isFound = Object.values(shown).some((list) => list.length > 0);
    // Beside a hit, an empty list needs no word.
    const empty = (key: string) => (query === '' ? t(key) : isFound ? '' : t('titipanBoard.noFind'));
    return [
      {
        key: 'work',
        label: t('titipanBoard.work'),
        // What was collected stays on the board, so that an empty one has never had anything.
        empty: isKnown ? empty(isFirst ? 'titipanBoard.first' : 'titipanBoard.noWork') : '',
        sections: workSections([...shown.received, ...shown.started], words, rowOf.work),
      },
      {
        key: 'shelf',
        label: t('titipanBoard.shelf'),
        empty: empty(isOnItsWay ? 'titipanBoard.soonOnShelf' : 'titipanBoard.noShelf'),
        // A shop that has just begun has a short list, and a book full of paper.
        ...(query === '' && filter === null && { foot: { label: t('pindahan.title'), onPress: onMoveIn } }),
        sections: [
          {
            key: 'ready',
            title: t('titipanBoard.waiting'),
            rows: shelf.map(rowOf.shelf),
          },
          {
            key: 'gone',
            title: t('titipanBoard.gone'),
            rows: found.filter(({ status }) => status === 'collected').map(rowOf.shelf),
          },
          {
            key: 'cancelled',
            title: t('titipanBoard.cancelled'),
            rows: found.filter(({ status }) => status === 'cancelled').map(rowOf.shelf),
          },
        ],
      },
    ];
  }, [shown, words, rowOf, query, filter, isKnown, isFirst, t, onMoveIn]);
}
