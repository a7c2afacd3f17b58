import { useMemo, useState } from 'react';
import type { BoardChip } from '../../titipan/board/boardViews';
import type { Words } from '../../titipan/board/goodsWords';
import { useOnlyFound } from '../../titipan/board/useOnlyFound';
import type { Preorder } from './preorder';
import { isFoundBy, listsOf, type PreorderActs, type PreorderLists, sectionsOf } from './preorderSections';

/** Lists that somebody can have alone on the board. */
type Filter = 'late' | 'action' | 'short';

/** What somebody looks for on the board, and what it shows of it. */
export function usePreorderSearch(preorders: readonly Preorder[] | null, words: Words, acts: PreorderActs) {
  const { t, locale } = words;
  const [query, setQuery] = useState('');
  const [filter, setFilter] = useState<Filter | null>(null);
  const lists = useMemo(() => listsOf(preorders ?? []), [preorders]);
  const shown = useMemo((): PreorderLists => {
    const found = (key: keyof PreorderLists) =>
      filter && filter !== key ? [] : lists[key].filter((each) => isFoundBy(each, query, locale));
    return {
      late: found('late'),
      come: found('come'),
      waiting: found('waiting'),
      ready: found('ready'),
      action: found('action'),
      short: found('short'),
      // What has ended is only there for whoever looks for it.
      gone: query.trim() === '' ? [] : found('gone'),
    };
  }, [lists, query, filter, locale]);
  const sections = useMemo(() => sectionsOf(shown, words, acts), [shown, words, acts]);
  const hits = [
    ...shown.late,
    ...shown.come,
    ...shown.waiting,
    ...shown.ready,
    ...shown.action,
    ...shown.short,
  ];

  const onlyId = useOnlyFound(query, hits);
  const isFound = hits.length + shown.gone.length > 0;

  // The last of them is settled: what it hid is there again.
  if (filter && lists[filter].length === 0) setFilter(null);
  const chip = (key: Filter, dot: BoardChip['dot']): BoardChip[] => {
    const count = lists[key].length;
    const onPress = () => setFilter(filter === key ? null : key);
    const about = { key, dot, count, onPress, isActive: filter === key };
    return count > 0
      ? [{ ...about, label: t(key === 'short' ? 'titipanBoard.goneUnpaid' : `preorderBoard.list.${key}`) }]
      : [];
  };
  return {
    query,
    setQuery: (text: string) => {
      setQuery(text);
      // Whoever looks for something looks everywhere.
      if (text !== '') setFilter(null);
    },
    sections,
    chips: [...chip('late', 'rose'), ...chip('action', 'gold'), ...chip('short', 'gold')],
    hasReady: lists.ready.length > 0,
    /** The only one that it can be. */
    onlyId,
    /** In a list without rows; `key` where nobody looks for anything. */
    empty: (key: string) =>
      t(query === '' ? key : isFound ? 'preorderBoard.elsewhere' : 'titipanBoard.noFind'),
  };
}
