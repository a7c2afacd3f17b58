/*
 * Puts a manager's PIN in front of two steps of the close. One sheet sums up what is to be
 * approved, worked out from the flow's report, count and voided bills, and on acceptance sends the
 * close with the manager's id and token. The other sends nothing: it unlocks another count and
 * takes the question away. Both need the outlet the device is paired with, and pass an error up
 * front when there is none.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { closeNeedsManager } from '@meradin/domain/shift/drawerCount';
import { getPairing } from '../../api/device/pairing';
import { DisplayError } from '../../api/http/apiError';
import { useT } from '../../i18n/I18nProvider';
import { ApprovalSummary } from '../../session/approval/ApprovalSummary';
import { ManagerPinSheet } from '../../session/approval/ManagerPinSheet';
import { useManagers } from '../../session/approval/useManagers';
import type { CloseShiftFlow } from './useCloseShift';

const REJECTED_KEY = 'closeShift.pinRejected';

/** A manager agrees to what the cashier can't decide alone: a large difference, bills that are taken back, the close itself. */
export function ManagerPinBody({ flow, error }: { flow: CloseShiftFlow; error: string | null }) {
  const t = useT();
  const managers = useManagers();
  const outletId = getPairing()?.outletId;
  // The report has to be loaded before this question is asked, as the figures below are read from
  // it without a check.
  const report = flow.running.report!;
  // Negative means that cash is missing: 480,000 counted against 500,000 expected gives -20,000,
  // which the verdict words as short, with 20,000 as the amount.
  const variance = flow.countedCash - report.expected_cash;
  const limit = report.variance_threshold_minor;
  const amount = formatIDR(Math.abs(variance));
  const verdict =
    variance === 0
      ? t('closeShift.varianceExact')
      : `${t(variance < 0 ? 'closeShift.varianceShort' : 'closeShift.varianceOver')} ${amount}`;
  const figures = { counted: formatIDR(flow.countedCash), expected: formatIDR(report.expected_cash) };
  // After a skipped count there is no counted drawer to compare, so the difference can't be what
  // calls for a manager.
  const isFarOff = !flow.isSkipped && closeNeedsManager(variance, limit);
  const { voidedBills } = flow.choices;
  const bills = t('closeShift.approveBillsTpl', {
    bills: voidedBills.map(({ name, amount }) => `${name} (${formatIDR(amount)})`).join(', '),
  });
  const gap = [
    isFarOff && t('closeShift.r4.approveDetailTpl', figures),
    isFarOff && limit ? t('closeShift.r4.approveLimitPart', { limit: formatIDR(limit) }) : '',
  ];
  // The difference and the voided bills get a line each. Parts that don't apply are false or empty
  // and are filtered out, so no blank line is left behind.
  const detail = [gap.filter(Boolean).join(' '), voidedBills.length > 0 && bills].filter(Boolean).join('\n');
  const lost = formatIDR(addAmounts(voidedBills.map(({ amount }) => amount)));
  // The difference outranks the bills: with both, it gives the headline and the bills are still
  // listed in the detail. With neither, the close itself is what needs approval, shown with the
  // counted cash.
  const asks = isFarOff ? 'variance' : voidedBills.length > 0 ? 'bills' : 'right';
  const kickers = {
    variance: 'closeShift.r4.approveKicker',
    bills: 'closeShift.approveBillsKicker',
    right: 'closeShift.approveRightKicker',
  };
  const amounts = { variance: verdict, bills: lost, right: figures.counted };
  return (
    <ManagerPinSheet
      open
      managers={managers}
      outletId={outletId ?? ''}
      title={t('closeShift.title.managerPin')}
      subtitle={t(`closeShift.subtitle.managerPin.${asks}`)}
      summary={
        <ApprovalSummary
          kicker={t(kickers[asks])}
          amount={amounts[asks]}
          detail={detail}
          tone={!isFarOff ? 'neutral' : variance < 0 ? 'danger' : variance > 0 ? 'gold' : 'neutral'}
        />
      }
      initialError={error}
      preflightError={outletId ? null : t('closeShift.deviceNotPaired')}
      fallbackKey={REJECTED_KEY}
      confirmLabel={t('closeShift.approveAndClose')}
      cancelLabel={t('common.back')}
      onAccepted={async ({ userId, token }) => {
        // A refusal comes back as a value. Throwing it makes onAccepted fail with a text fit for
        // display, where returning would look like an approval that went through.
        const refusal = await flow.send(report, { userId, token });
        if (refusal) throw new DisplayError(refusal);
      }}
      onCancel={() => flow.ask(null)}
    />
  );
}

/** Who has counted blind and seen the difference counts again only with a manager's word. */
export function RecountPinSheet({ flow }: { flow: CloseShiftFlow }) {
  const t = useT();
  const managers = useManagers();
  const outletId = getPairing()?.outletId;
  return (
    <ManagerPinSheet
      open
      managers={managers}
      outletId={outletId ?? ''}
      preflightError={outletId ? null : t('closeShift.deviceNotPaired')}
      fallbackKey={REJECTED_KEY}
      title={t('closeShift.blind.recountTitle')}
      subtitle={t('closeShift.blind.recountSub')}
      confirmLabel={t('closeShift.blind.recountConfirm')}
      onAccepted={({ userId }) => {
        // The sheet reports an id, but the drawer wants a name. An id that isn't in the list gives
        // an empty name, and the recount is allowed all the same.
        flow.drawer.allowRecount(managers.find((manager) => manager.userId === userId)?.name ?? '');
        flow.ask(null);
      }}
      onCancel={() => flow.ask(null)}
    />
  );
}
