import type { RentalConfig } from '@meradin/domain/rental/config';
import { settleRecordedMissed } from '../../../api/outbox/refused/missedRental';
import { outletUtcOffsetMin } from '../../../api/outlet/outlets';
import { postRentalMissed } from '../../../api/rental/rentalCorrections';
import { isLocalOrderId } from '../../../api/write/clientEventId';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { TextField } from '../../../kit/form/TextField';
import { fmtWall } from '../../../kit/format/clock';
import { fmtIDR } from '../../../kit/format/money';
import { timeSpan } from '../../../kit/format/timeSpan';
import { Note } from '../../../kit/settings/Note';
import { useToast } from '../../../kit/toast/useToast';
import { useRefusedStart } from '../../session/refusedStart';
import { rentalNow } from '../../session/rentalStore';
import { queuedStopAt } from '../../session/rentalWrites';
import { useRentalView } from '../../session/useRentalBoard';
import { PageFrame } from '../PageFrame';
import { startEstimate } from '../startEstimate';
import { TimeStepper } from '../TimeStepper';
import { usePageDraft } from '../unitPage';
import { useCorrection } from '../useCorrection';

const HOUR = 3_600;
const DAY = 86_400;
const roundTo5 = (second: number) => Math.floor(second / 300) * 300;

/** Guests who have played although no till had started their time, or whose start the server would not have. */
export function MissedPage(props: { outletId: string; tableId: string; code: string; config: RentalConfig }) {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const { outletId, tableId, code, config } = props;
  const refused = useRefusedStart(tableId);
  const now = rentalNow(outletId);
  const lastStop = useRentalView(outletId).lastStops.get(tableId) ?? 0;
  const started = refused?.body.started_at_device ?? Math.max(roundTo5(now) - HOUR, lastStop);
  const [{ from, to, name }, change] = usePageDraft({
    from: started,
    to: (refused && queuedStopAt(refused.sessionId)) ?? Math.max(roundTo5(now), started + 300),
    name: refused?.body.guest_name ?? '',
  });
  const { error, isBusy, run } = useCorrection(outletId);
  const offset = outletUtcOffsetMin(outletId);
  const clock = (at: number) => fmtWall(at * 1000, offset, locale);
  const minutes = Math.round((to - from) / 60);
  const body = refused?.body;
  const memberId = body?.member_customer_id ?? null;
  const packageId = body?.mode === 'package' ? (body.package_id ?? null) : null;
  const estimate = startEstimate({
    config,
    tableId,
    nowSec: from,
    minutes,
    packageId,
    isMember: memberId !== null,
    prices: {},
  });
  const go = () => {
    // The board may show them as gone while the answer gets lost: the same times are sent again, and not the next ones.
    change({ from, to, name });
    return run(
      'rental.session.missed',
      `${code} · ${clock(from)}–${clock(to)}`,
      async (client_event_id, request) => {
        const bill = refused && !isLocalOrderId(refused.localOrderId) ? refused.localOrderId : undefined;
        const recorded = await postRentalMissed(
          {
            client_event_id,
            table_id: tableId,
            started_at: from,
            stopped_at: to,
            mode: packageId ? 'package' : 'open',
            package_id: packageId,
            member_customer_id: memberId,
            guest_name: name.trim(),
            kuota_lot_ids: (body?.kuota_lot_ids as string[] | undefined) ?? [],
            reason: t(refused ? 'rental.missed.title' : 'rental.missed.row'),
            ...(bill && { order_id: bill }),
          },
          request,
        );
        // What else was refused of that evening goes out once more, for the bill that stands now.
        if (refused) {
          const { sessionId, localOrderId: fromOrderId } = refused;
          await settleRecordedMissed({ sessionId, fromOrderId, toOrderId: recorded.order_id }).catch(
            () => null,
          );
        }
        toast.show(t('rental.missed.doneTpl', { code, amount: fmtIDR(recorded.amount) }), {
          tone: 'success',
        });
      },
    );
  };
  return (
    <PageFrame
      code={code}
      tableId={tableId}
      title={t('rental.missed.title')}
      error={error}
      footer={
        <PrimaryCta
          testID="missed-go"
          label={t('rental.missed.go')}
          amount={estimate?.total}
          disabled={minutes <= 0}
          busy={isBusy}
          onPress={go}
        />
      }
    >
      <TimeStepper
        label={t('rental.missed.from')}
        at={from}
        range={[Math.max(lastStop, to - DAY), to - 60]}
        utcOffsetMin={offset}
        onChange={(next) => change({ from: next })}
      />
      <TimeStepper
        label={t('rental.missed.to')}
        at={to}
        range={[from + 60, now]}
        utcOffsetMin={offset}
        onChange={(next) => change({ to: next })}
      />
      <TextField
        value={name}
        onChangeText={(text) => change({ name: text })}
        placeholder={t('rental.start.guest')}
        accessibilityLabel={t('rental.start.guest')}
        maxLength={80}
        returnKeyType="done"
      />
      <Note>{timeSpan(minutes, t)}</Note>
    </PageFrame>
  );
}
