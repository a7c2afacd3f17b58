/*
 * Turns an order's status into the one press that moves it on, and holds that press back while
 * something must be asked first. What stepOf offers runs through once, then start, which may warn
 * that nobody has agreed, then begin, which may ask for the workers, and at last move. The two
 * states hold the move that waits for an answer, and the sheets, which the caller has to render,
 * carry it on.
 */
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { useServiceStaff } from '../../service/people/useServiceStaff';
import { isUnagreed, UnagreedSheet } from '../changes/UnagreedSheet';
import type { Goods } from './goods';
import { saidNumber } from './goodsWords';
import type { Moving, useMoves } from './useMoves';
import type { useWords } from './useWords';
import { WorkersSheet } from './WorkersSheet';

export interface NextStep {
  label: string;
  run: () => void;
}

/** What a press on an order does next, and what has to be said before: who does it, or that nobody has agreed yet. */
export function useNextStep(
  settings: TitipanSettings | null,
  { move, once }: Pick<ReturnType<typeof useMoves>, 'move' | 'once'>,
  words: ReturnType<typeof useWords>,
) {
  const t = useT();
  const team = useServiceStaff();
  const [asked, ask] = useState<Moving | null>(null);
  const [unagreed, warn] = useState<Moving | null>(null);

  // Once somebody has begun, they have decided.
  const start = (moving: Moving) =>
    moving.to === 'started' && isUnagreed(moving.goods) ? warn(moving) : begin(moving);
  // The warning's go-ahead calls this directly, since start would put the same warning up again.
  const begin = (moving: Moving) => {
    // Where the outlet wants to know it, and somebody could be meant.
    const asksWho = settings?.ask_worker_at_start && moving.goods.status === 'received';
    // The first of those at work, or undefined when there is nobody: then the move goes on without
    // a name. With two or more the sheet decides, so the last line is reached with exactly one,
    // who is taken without asking.
    const [only] = team.working;
    if (!asksWho || !only) return void move(moving);
    if (team.working.length > 1) return ask(moving);
    return void move(moving, [{ staff_id: only.id, name: only.shortName.slice(0, 20), kind: 'utama' }]);
  };
  const nextOf = (each: Goods): Moving | null =>
    each.status === 'received'
      ? { goods: each, to: 'started' }
      : each.status === 'started'
        ? { goods: each, to: 'ready' }
        : null;
  // Null for whatever is neither received nor started: such an order has no next press.
  const stepOf = (each: Goods): NextStep | null => {
    const next = nextOf(each);
    return (
      next && {
        label: t(next.to === 'started' ? 'titipanBoard.start' : 'titipanBoard.ready'),
        run: () => once(each.order_id, () => start(next)),
      }
    );
  };

  const sheets = (
    <>
      {asked && (
        <WorkersSheet
          title={`${saidNumber(asked.goods)} ${asked.goods.customer_name}`}
          workers={asked.goods.people ?? []}
          label={t(asked.to === 'started' ? 'titipanBoard.start' : 'titipanBoard.ready')}
          onPick={(workers) => void move(asked, workers)}
          onClose={() => ask(null)}
        />
      )}
      {unagreed && (
        <UnagreedSheet
          goods={unagreed.goods}
          words={words}
          onGo={() => begin(unagreed)}
          onClose={() => warn(null)}
        />
      )}
    </>
  );
  return { stepOf, sheets };
}
