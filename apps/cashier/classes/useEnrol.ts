import type { KelasEnrolment, KelasSession, NewKelasEnrolment } from '@meradin/wire/classes/classes';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import type { Said, Somebody } from './AddSheet';
import { comeWithoutPlace, enrolInClass, newPlace } from './classWrites';
import { type PlaceAccess, useClassAccess } from './useClassAccess';

/** Pays for this class alone. */
const ONCE: PlaceAccess = { place: { access: 'drop_in' }, paidWith: '', sessionsLeft: null };
const TRIAL: PlaceAccess = { ...ONCE, place: { access: 'trial' } };

/** Gives people a place in a class. Whoever may not do so only takes in who stands there. */
export function useEnrol(
  session: KelasSession,
  { isFull, mayEnrol }: { isFull: boolean; mayEnrol: boolean },
) {
  const t = useT();
  const toast = useToast();
  const accessFor = useClassAccess(session);

  const enrol = (
    { id, name }: Somebody,
    access: PlaceAccess,
    into: { over_capacity?: true } = {},
  ): NewKelasEnrolment | null => {
    const body = newPlace({ ...access.place, ...into, ...(id ? { customer_id: id } : { guest_name: name }) });
    const names = { name, paid_with: access.paidWith, sessions_left: access.sessionsLeft };
    if (!mayEnrol) {
      void comeWithoutPlace(session, { ...body, over_capacity: true }, () => names);
      return body;
    }
    const waits = isFull && !into.over_capacity;
    void enrolInClass(session, { ...body, ...(waits && { waitlist: true }) }, () => names);
    if (waits) toast.show(t('kelas.waitsTpl', { name }), { tone: 'warn' });
    return waits ? null : body;
  };

  return {
    /**
     * Answers their place, unless they wait for one. Whoever was asked has said whether they try it or pay; the others
     * have paid ahead, or owe it.
     */
    add: (somebody: Somebody, said?: Said) => {
      const unasked = somebody.id ? accessFor(somebody.id) : ONCE;
      return enrol(somebody, said === undefined ? unasked : said === 'tries' ? TRIAL : ONCE);
    },
    /** Although the class is full. */
    letIn: (place: KelasEnrolment) => {
      const { customer_id: id, name, access, membership_id, lot_id, paid_with, sessions_left } = place;
      const paidBy = { access, ...(membership_id && { membership_id }), ...(lot_id && { lot_id }) };
      const waitedWith = { place: paidBy, paidWith: paid_with, sessionsLeft: sessions_left };
      enrol({ id, name }, waitedWith, { over_capacity: true });
      // Only who moves up by themselves is written to.
      toast.show(t('kelas.letInTpl', { name }), { tone: 'success', wrap: true });
    },
    mayTry: (customerId: string) => mayEnrol && accessFor(customerId).place.access === 'trial',
  };
}
