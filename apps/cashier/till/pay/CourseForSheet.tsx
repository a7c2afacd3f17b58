import { changeDraft } from '../../cart/cart';
import { changeCart, useCart } from '../../cart/cartStore';
import { monthName } from '../../courses/monthName';
import { openBills } from '../../courses/payerBills';
import { useCourses } from '../../courses/useCourses';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Note } from '../../kit/settings/Note';
import type { CourseFee } from '../../order/serviceLine';
import { closeSheet } from '../sheets';

/** A course was tapped in the menu: whose month is it? Those of whoever stands there come first. */
export function CourseForSheet({ lineId, goOn }: { lineId: string; goOn: () => void }) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const { enrolments, facts } = useCourses();
  const line = useCart((cart) => cart.order.find(({ id }) => id === lineId));
  const customerId = useCart((cart) => cart.customer?.id);
  const answer = (kursus: CourseFee, payer?: { id: string; name: string }) => {
    changeCart((cart) => ({
      ...changeDraft(cart, lineId, (each) => ({ ...each, kursus })),
      customer: cart.customer ?? payer ?? null,
    }));
    closeSheet();
    goOn();
  };
  const isTheirs = (payerId: string) => Number(payerId === customerId);
  const offered = enrolments
    .filter(({ course_item_id }) => course_item_id === line?.itemId)
    .flatMap((enrolment) => openBills(enrolment, facts).slice(0, 1))
    .sort(
      (one, other) =>
        isTheirs(other.enrolment.payer_customer_id) - isTheirs(one.enrolment.payer_customer_id) ||
        one.enrolment.participant_name.localeCompare(other.enrolment.participant_name),
    );
  return (
    <ModalSheet
      open
      title={t('tagihan.for.title')}
      subtitle={line?.name}
      width={480}
      onClose={closeSheet}
      footer={
        <GhostButton
          onPress={() =>
            answer({ line: 'spp', enrolmentId: null, billingMonth: null, participant: null, asked: true })
          }
        >
          {t('tagihan.for.later')}
        </GhostButton>
      }
    >
      {offered.length === 0 && <Note>{t('tagihan.for.none')}</Note>}
      {offered.map(({ enrolment, month }) => (
        <GhostButton
          key={enrolment.id}
          onPress={() =>
            answer(
              {
                ...{ line: 'spp', enrolmentId: enrolment.id, billingMonth: month },
                participant: { id: enrolment.participant_customer_id, name: enrolment.participant_name },
              },
              { id: enrolment.payer_customer_id, name: enrolment.payer_name },
            )
          }
          style={{ marginBottom: 8 }}
        >
          {t('tagihan.for.rowTpl', { name: enrolment.participant_name, month: monthName(month, locale) })}
        </GhostButton>
      ))}
    </ModalSheet>
  );
}
