/*
 * Gives the board a chip that counts the open needs, and the sheet that the chip opens. Needs come
 * from the goods, the live quarantine and the stored dismissals, with those of the caller added
 * behind. Dismissing in the sheet writes first and then reads the dismissals again, which takes
 * the card away.
 */
import { type ReactNode, useCallback, useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { isEntryHeld } from '../../api/outbox/queue/guard';
import { getLists, subscribe } from '../../api/outbox/queue/lists';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { dismissDuplicate, dismissedDuplicates } from '../../api/titipan/notaRecords';
import { useT } from '../../i18n/I18nProvider';
import type { BoardChip } from '../board/boardViews';
import type { Goods } from '../board/goods';
import { NeedsSheet } from './NeedsSheet';
import { type Need, needsOf } from './needs';

const NONE: ReadonlySet<string> = new Set();
const refusedNow = () => getLists().quarantine;

/** What waits for somebody's decision: its chip on the board, and the sheet behind that. */
export function useNeeds(
  goods: readonly Goods[],
  about: { outletId: string; also?: readonly Need[]; onReprint: (goods: Goods) => void },
): { chips: BoardChip[]; sheet: ReactNode } {
  const { outletId, also = [], onReprint } = about;
  const t = useT();
  // Must stay the same object between renders: the read hangs on it, and a new one each time would
  // start a new read after each render.
  const scope = useMemo(() => ({ tenantId: getActiveTenant() ?? '', outletId }), [outletId]);
  const quarantine = useSyncExternalStore(subscribe, refusedNow);
  const [dismissed, setDismissed] = useState(NONE);
  const [isOpen, open] = useState(false);
  const read = useCallback(() => dismissedDuplicates(scope).then(setDismissed, () => undefined), [scope]);
  useEffect(() => void read(), [read]);
  // Entries that are held are left out before anything is grouped.
  const unsettled = useMemo(
    () =>
      needsOf(
        goods,
        quarantine.filter((entry) => !isEntryHeld(entry)),
        dismissed,
      ),
    [goods, quarantine, dismissed],
  );
  const needs = [...unsettled, ...also];
  // Stands below all hooks, so that their order is the same with and without needs.
  if (needs.length === 0) return { chips: [], sheet: null };
  return {
    chips: [
      {
        key: 'needs',
        label: t('titipanBoard.needsAction'),
        count: needs.length,
        dot: 'rose',
        isActive: false,
        onPress: () => open(true),
      },
    ],
    sheet: isOpen && (
      <NeedsSheet
        needs={needs}
        all={goods}
        scope={scope}
        onReprint={onReprint}
        onDismiss={(id) => void dismissDuplicate(scope, id).then(read)}
        onClose={() => open(false)}
      />
    ),
  };
}
