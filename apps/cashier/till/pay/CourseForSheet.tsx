import { changeDraft } from '../../cart/cart';
import { changeCart, useCart } from '../../cart/cartStore';
import { FeeForSheet } from '../../courses/FeeForSheet';
import { useCourses } from '../../courses/useCourses';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import type { CourseFee } from '../../order/serviceLine';
import { closeSheet } from '../sheets';

/** A course was tapped in the menu: whose month is it? */
export function CourseForSheet({ lineId, goOn }: { lineId: string; goOn: () => void }) {
  const t = useT();
  const courses = useCourses();
  const line = useCart((cart) => cart.order.find(({ id }) => id === lineId));
  const payerId = useCart((cart) => cart.customer?.id);
  const answer = (kursus: CourseFee, payer?: { id: string; name: string }) => {
    changeCart((cart) => ({
      ...changeDraft(cart, lineId, (each) => ({ ...each, kursus })),
      customer: cart.customer ?? payer ?? null,
    }));
    closeSheet();
    goOn();
  };
  const later = {
    line: 'spp',
    enrolmentId: null,
    billingMonth: null,
    participant: null,
    asked: true,
  } as const;
  return (
    <FeeForSheet
      courses={courses}
      payerId={payerId}
      courseId={line?.itemId}
      subtitle={line?.name}
      onClose={closeSheet}
      also={<GhostButton onPress={() => answer(later)}>{t('tagihan.for.later')}</GhostButton>}
      onPick={({ id, participant_customer_id, participant_name, payer_customer_id, payer_name }, month) =>
        answer(
          {
            line: 'spp',
            enrolmentId: id,
            billingMonth: month,
            participant: { id: participant_customer_id, name: participant_name },
          },
          { id: payer_customer_id, name: payer_name },
        )
      }
    />
  );
}
