import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { settleCoursePayment } from '../api/courses/courses';
import { newClientEventId } from '../api/write/clientEventId';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { fmtIDR } from '../kit/format/money';
import { monthName } from '../kit/format/monthName';
import { I } from '../kit/icons/I';
import { useAttempt } from '../kit/load/useAttempt';
import { Note } from '../kit/settings/Note';
import type { SaleRef } from '../reports/frame/BehindRow';
import { monthToPay, type PaidMonth } from './payerBills';
import type { Courses } from './useCourses';

/** A month that was paid twice, or for nothing: it counts for the next one, or the money goes back, as a late fee does. */
export function WrongPayment(props: {
  payment: PaidMonth;
  kind: 'twice' | 'off' | 'fee';
  courses: Courses;
  mayAdjust: boolean;
  showSale: (sale: SaleRef) => void;
}) {
  const { payment, courses, kind } = props;
  const { enrolment, month, order_id, order_opened_at, late_fee_over_minor = 0 } = payment;
  const { order_outlet_id: outlet_id = enrolment.outlet_id } = payment;
  const t = useT();
  const locale = useLocale();
  const { busy, problem, attempt } = useAttempt();
  const eventId = useRef(newClientEventId());
  const next = kind !== 'fee' && monthToPay(enrolment, courses.facts);
  const settle = (to_month?: string) =>
    void attempt(async () => {
      await settleCoursePayment({
        enrolment_id: enrolment.id,
        order_id,
        month,
        ...(to_month && { to_month }),
        ...(kind === 'fee' && { only_late_fee: true }),
        client_event_id: eventId.current,
      });
      eventId.current = newClientEventId();
      courses.reload();
    });
  return (
    <View style={styles.part}>
      <Note tone="gold">
        {t(TEXTS[kind], {
          name: enrolment.participant_name,
          month: monthName(month, locale),
          amount: fmtIDR(late_fee_over_minor),
        })}
      </Note>
      <View style={styles.buttons}>
        {props.mayAdjust && (
          <GhostButton disabled={busy} onPress={() => settle()}>
            {t('tagihan.isSettled')}
          </GhostButton>
        )}
        {order_opened_at && (
          <GhostButton
            icon={I.Receipt}
            onPress={() => props.showSale({ id: order_id, outlet_id, opened_at: order_opened_at })}
          >
            {t('tagihan.seeTwice')}
          </GhostButton>
        )}
        {props.mayAdjust && next && (
          <GhostButton disabled={busy} onPress={() => settle(next)}>
            {t('tagihan.countForTpl', { month: monthName(next, locale) })}
          </GhostButton>
        )}
      </View>
      {problem && <Note tone="danger">{problem}</Note>}
    </View>
  );
}

const TEXTS = {
  twice: 'tagihan.twiceTpl',
  off: 'tagihan.paidOffTpl',
  fee: 'tagihan.feeOverTpl',
} as const;

const styles = StyleSheet.create({
  part: { gap: 8 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
