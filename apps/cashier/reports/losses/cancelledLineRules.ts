import type { CancelledLine, CancelledLines } from '@meradin/wire/reports/lossReports';
import type { Translate } from '../../i18n/translate';

type Facts = Pick<CancelledLine, 'from_state' | 'kitchen_started'>;

const BEGUN: readonly string[] = ['preparing', 'ready', 'served'];

/** Earlier lines don't say how they were cancelled. */
export const hasCancelRecord = ({ kitchen_started }: Facts): boolean => kitchen_started !== undefined;

export const isWastedLine = ({ from_state, kitchen_started }: Facts): boolean =>
  kitchen_started === true || BEGUN.includes(from_state);

/** Without a single line of which anybody knows how far it was, "nothing wasted" would be a guess. */
export const wasteIsKnown = (counts: Pick<CancelledLines, 'total_count' | 'unknown_state_count'>): boolean =>
  counts.unknown_state_count < counts.total_count;

/** How far the kitchen was. */
export function stageOf(t: Translate, line: Facts): string {
  const { from_state } = line;
  const isWasted = isWastedLine(line);
  if (from_state === '' && !isWasted)
    return t(hasCancelRecord(line) ? 'cancelledLines.stage.none' : 'cancelledLines.stage.unknown');
  // The kitchen had begun, and then put it back among what waits.
  if (isWasted && !BEGUN.includes(from_state)) return t('cancelledLines.stage.walkedBack');
  return t(`cancelledLines.stage.${from_state}`);
}

export function approvalOf(t: Translate, line: Pick<CancelledLine, 'approval' | 'approved_by'>): string {
  const { approval, approved_by } = line;
  if (approval === 'self_pin') return t('cancelledLines.approval.selfPin');
  if (approval === 'none') return t('cancelledLines.approval.none');
  return approved_by ? t('cancelledLines.card.approvedByTpl', { name: approved_by }) : '—';
}
