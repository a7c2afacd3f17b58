import type { KelasEnrolment, KelasSession } from '@meradin/wire/classes/classes';
import type { ItemChoice } from '../cart/newLine';
import { askedFor } from '../cart/useTotals';
import { getCatalog, useCatalog } from '../catalog/useCatalog';
import { useLocale, useT } from '../i18n/I18nProvider';
import { clockAt } from '../kit/format/clock';
import { roadToTill } from '../packs/roadToTill';
import { useStore } from '../platform/createStore';

/** What they were told when they took it, whatever such a class costs by now. */
const placePrice = (
  { price_minor }: Pick<KelasSession, 'price_minor'>,
  place: Pick<KelasEnrolment, 'price_minor'>,
): number => place.price_minor ?? price_minor;

/** What the till will ask them for. */
export function placeSum(session: KelasSession, place: Pick<KelasEnrolment, 'price_minor'> = {}): number {
  const price = placePrice(session, place);
  const item = getCatalog().knownItemsById.get(session.class_item_id);
  return item ? askedFor(item, price) : price;
}

/** Brings a place in a class to the till, where it is paid like anything else. */
export function usePayForClass(session: KelasSession) {
  const t = useT();
  const locale = useLocale();
  const toTill = useStore(roadToTill);
  const { knownItemsById } = useCatalog();
  const item = knownItemsById.get(session.class_item_id);
  return {
    canPay: (place: KelasEnrolment) =>
      !place.order_id &&
      (place.status === 'booked' || place.status === 'attended') &&
      item &&
      !item.member &&
      toTill,
    pay: (
      place: Pick<KelasEnrolment, 'id' | 'customer_id' | 'name' | 'price_minor'>,
      more?: Pick<ItemChoice, 'paketDeclined'>,
    ) => {
      if (!item) return;
      const price = placePrice(session, place);
      const label = t('kelas.lineTpl', { name: session.name, time: clockAt(session.starts_at, locale) });
      const kelas = { sessionId: session.id, enrolmentId: place.id, label };
      const { instructor_staff_id: staffId, instructor_name: name } = session;
      const people = staffId ? [{ staffId, name, kind: 'utama' } as const] : undefined;
      toTill?.({ customerId: place.customer_id, name: place.name }, item, {
        kelas,
        ...(price !== item.unit_price_minor && { promised: price }),
        ...(people && { people }),
        ...more,
      });
    },
  };
}
