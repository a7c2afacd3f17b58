import { StyleSheet, View } from 'react-native';
import { settleCoursePayment } from '../api/courses/courses';
import { newClientEventId } from '../api/write/clientEventId';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { SelectChip } from '../kit/controls/SelectChip';
import { dayLabel } from '../kit/dates/dayLabel';
import { FormPart } from '../kit/form/FormPart';
import { monthName } from '../kit/format/monthName';
import { I } from '../kit/icons/I';
import { useAttempt } from '../kit/load/useAttempt';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Note } from '../kit/settings/Note';
import type { SaleRef } from '../reports/frame/BehindRow';
import { monthsToCountFor, type PaidMonth } from './payerBills';
import type { Courses } from './useCourses';

/** A month that somebody ticked by mistake: its money counts for one that is still open. */
export function PaidMonthSheet(props: {
  /** Of one bill and month, a child each. */
  payments: readonly [PaidMonth, ...PaidMonth[]];
  courses: Pick<Courses, 'facts' | 'reload'>;
  showSale: (sale: SaleRef) => void;
  onClose: () => void;
}) {
  const { payments, courses, onClose } = props;
  const t = useT();
  const locale = useLocale();
  const { busy, problem, attempt } = useAttempt();
  const [{ enrolment, month, paid_on, order_id, order_opened_at: opened_at, order_outlet_id }] = payments;
  const count = ({ enrolment, order_id }: PaidMonth, to_month: string) =>
    void attempt(async () => {
      await settleCoursePayment({
        enrolment_id: enrolment.id,
        order_id,
        month,
        to_month,
        client_event_id: newClientEventId(),
      });
      courses.reload();
      onClose();
    });
  return (
    <ModalSheet
      title={t('tagihan.whichMonth')}
      subtitle={`${monthName(month, locale)}, ${dayLabel(paid_on, locale)}`}
      width={480}
      onClose={busy ? undefined : onClose}
      footer={
        opened_at && (
          <GhostButton
            icon={I.Receipt}
            disabled={busy}
            onPress={() => {
              onClose();
              props.showSale({ id: order_id, outlet_id: order_outlet_id ?? enrolment.outlet_id, opened_at });
            }}
          >
            {t('tagihan.seeTwice')}
          </GhostButton>
        )
      }
    >
      {payments.map((payment) => (
        <FormPart key={payment.enrolment.id} label={payment.enrolment.participant_name}>
          <View style={styles.chips}>
            {[month, ...monthsToCountFor(payment, courses.facts)].map((each) => (
              <SelectChip
                key={each}
                label={monthName(each, locale)}
                selected={each === month}
                disabled={busy}
                onPress={() => (each === month ? onClose() : count(payment, each))}
              />
            ))}
          </View>
        </FormPart>
      ))}
      {opened_at && <Note>{t('tagihan.otherChild')}</Note>}
      {problem && <Note tone="danger">{problem}</Note>}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
