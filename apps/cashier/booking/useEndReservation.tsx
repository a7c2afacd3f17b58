/*
 * Ends a reservation whose guests cancelled or didn't come, or settles the money left after a
 * visit, and tells the caller how it went. With nothing paid ahead the status is sent at once;
 * otherwise a sheet opens and the promise of end waits for it. The buttons lead to decide, which
 * may ask for a shift and a manager before it sends, and a tap on a bill leads to putOn. They
 * share the question being asked: success or closing clears it and answers the caller, while a
 * failed request leaves the sheet open with the reason.
 */
import type { Reservation } from '@meradin/wire/booking/reservations';
import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useActiveTabs } from '../api/bills/tabs';
import { refreshActiveTabsSoon } from '../api/bills/tabsCache';
import type { ActiveTab } from '../api/bills/tabsView';
import {
  peekCachedReservations,
  setReservationStatus,
  settleReservationDeposit,
} from '../api/booking/reservations';
import { translateApiError } from '../api/http/translateApiError';
import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { newClientEventId } from '../api/write/clientEventId';
import { createOnce } from '../api/write/once';
import { mayBeDone } from '../api/write/refusal';
import { BillRow } from '../bills/BillRow';
import { billTitle } from '../bills/billTitle';
import { useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { fmtIDR } from '../kit/format/money';
import { useOneAtATime } from '../kit/load/oneAtATime';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Note } from '../kit/settings/Note';
import { Text } from '../kit/text/Text';
import { useToast } from '../kit/toast/useToast';
import { openDrawerFor } from '../payment/afterPayment';
import { usePaymentMethods } from '../payment/usePaymentMethods';
import { askManager } from '../session/approval/askManager';
import { useCan } from '../session/permissions/useCan';
import { needShift } from '../shift/needShift';
import { asManager } from './asManager';
import { cancelPreview, cancelRuleSentence, cancelTermsOf, noShowTermsOf } from './cancelTerms';

interface Ended {
  id: string;
  name: string;
  /** What they have paid ahead. */
  paid: number;
  outletId: string;
  /** Epoch milliseconds. */
  reservedFor: number;
}

/**
 * 'return' gives back all of it, 'keep' none, and 'terms' what the outlet's rule comes to, with
 * that refund sent along.
 */
type Deposit = 'return' | 'keep' | 'terms';
/** "gone": their visit is over, and only their money is left. */
type Ending = 'cancelled' | 'no_show' | 'gone';
/** "settled": their money has gone one way or the other. "used": they did come, and have it on their bill. Null: somebody thought better of it. */
type Outcome = 'ended' | 'settled' | 'used' | null;

/** What the outlet has settled for such a case, and what goes back by it; nothing where somebody decides each time. */
function termsFor(
  asked: { guest: Ended; status: Ending } | null,
  agreed: Reservation['dp_terms'],
  t: Translate,
) {
  if (asked?.status === 'cancelled') {
    // A cancellation with no rule falls through to the null result below, and the sheet then
    // offers no button for the terms.
    const rule = cancelTermsOf(asked.guest.outletId, agreed);
    if (rule) return { due: cancelPreview(rule, asked.guest), terms: cancelRuleSentence(rule, t) };
  }
  // Null stands for undecided, which is not the same as false: with Rp 100.000 paid, true keeps
  // all of it, false gives all of it back, and null leaves the choice to somebody at the till.
  const forfeit = asked?.status === 'no_show' ? noShowTermsOf(asked.guest.outletId, agreed).forfeit : null;
  if (!asked || forfeit === null) return { due: null, terms: null };
  const { paid } = asked.guest;
  return {
    due: forfeit ? { refund: 0, forfeit: paid } : { refund: paid, forfeit: 0 },
    terms: t(forfeit ? 'reservasi.terms.noShowForfeit' : 'reservasi.terms.noShowReturn'),
  };
}

/** For guests who don't come. Where they have paid ahead, somebody first says what becomes of the money. */
export function useEndReservation(): {
  sheet: ReactNode;
  end: (guest: Ended, status: Ending) => Promise<Outcome>;
} {
  const t = useT();
  const toast = useToast();
  const mayDecide = useCan('booking.dp.manage');
  const mayTakeMoney = useCan('sales.payment.take');
  const { labelOf } = usePaymentMethods();
  const [asked, setAsked] = useState<{
    guest: Ended;
    status: Ending;
    /** One decision, however often it is sent: whoever hears its answer late still hands over the cash. */
    eventId: string;
    answer: (outcome: Outcome) => void;
    /** Its answer got lost: nobody knows whether it was done, and only the same can be sent again. */
    sent?: Deposit;
  } | null>(null);
  const [problem, setProblem] = useState('');
  const [once] = useState(createOnce);
  const decide = useOneAtATime(async (deposit: Deposit, refund?: number) => {
    if (!asked) return;
    const { guest, status, eventId, answer } = asked;
    setProblem('');
    // A refund of 0 counts as nothing given back. The flag decides about the shift, the manager
    // and the final answer: a cancellation by terms with Rp 70.000 to return ends as 'settled',
    // one that keeps everything as 'ended'.
    const givesBack = deposit === 'return' || Boolean(refund);
    if (givesBack && !(await needShift())) return;
    // Undefined means that nobody has to be asked, null that no approval came. Terms that give
    // nothing back need none, as the outlet has already decided them; the other choices do from
    // somebody without the right.
    const approval =
      mayDecide || (deposit === 'terms' && !givesBack)
        ? undefined
        : await askManager({
            title: t('reservasi.deposit.pin'),
            subtitle: `${t('reservasi.deposit.titleTpl', { name: guest.name, amount: fmtIDR(guest.paid) })} · ${saidOf(deposit)}`,
            capability: 'booking.dp.manage',
            requireOnline: true,
          });
    if (approval === null) return;
    try {
      const request = { approval: approval?.token };
      // For 'gone' the status isn't sent, only what becomes of the money. No terms are worked out
      // for that case, so deposit is 'keep' or 'return' there. Without an amount to hand over,
      // cash is 0.
      const { cash_hand_over_minor: cash = 0 } =
        status === 'gone'
          ? await settleReservationDeposit(
              guest.id,
              { deposit: deposit === 'keep' ? 'keep' : 'return' },
              eventId,
              request,
            )
          : await setReservationStatus(guest.id, status, { deposit, refund_minor: refund }, request, eventId);
      openDrawerFor(guest.id, [], cash);
      setAsked(null);
      // What the house has kept comes back with them.
      answer(givesBack || status === 'gone' ? 'settled' : 'ended');
    } catch (error) {
      // The question stays with its eventId, so another try sends the same decision. If this one
      // may have been done, only its own button remains; if not, the others come back.
      setAsked({ ...asked, sent: mayBeDone(error) ? deposit : undefined });
      setProblem(translateApiError(error, t));
    }
  });
  const putOn = useOneAtATime(async (bill: ActiveTab) => {
    if (!asked) return;
    const { guest, answer } = asked;
    setProblem('');
    try {
      const order_id = resolveOrderId(bill.id);
      await once(guest.id, (id) => settleReservationDeposit(guest.id, { order_id }, id), order_id);
      // The money now counts on the bill, so the list of open bills is out of date.
      refreshActiveTabsSoon(guest.outletId);
      toast.show(t('reservasi.deposit.usedTpl', { name: guest.name, bill: billTitle(bill, t) }), {
        tone: 'success',
      });
      setAsked(null);
      answer('used');
    } catch (error) {
      setProblem(translateApiError(error, t));
    }
  });
  // Bills are loaded only where the money may be put on one: not for a cancellation, and not
  // without the right to take payments. With none, that part of the sheet is left out.
  const open =
    useActiveTabs(asked && asked.status !== 'cancelled' && mayTakeMoney ? asked.guest.outletId : undefined) ??
    [];
  // Read from the cache alone: a reservation that isn't there leaves the agreed terms and the
  // method unknown, and the sentence about the money is then the general one.
  const known =
    asked && peekCachedReservations(asked.guest.outletId)?.find(({ id }) => id === asked.guest.id);
  const { due, terms } = termsFor(asked, known?.dp_terms, t);
  const way = known?.dp_method ?? null;
  // A recorded method wins; the platform only counts where none is recorded.
  const isFromAyo = way === 'ayo' || (way === null && known?.booking_platform === 'ayo');
  const about = isFromAyo
    ? t('reservasi.deposit.aboutAyo')
    : way === 'cash'
      ? t('reservasi.deposit.about')
      : way
        ? t('reservasi.deposit.aboutTpl', { way: labelOf(way) })
        : t('reservasi.deposit.aboutAny');
  // The same words stand on the button and in what the manager is asked to approve. decide can use
  // this from further up because it runs on a press, after the render has set it.
  const saidOf = (deposit: Deposit): string => {
    if (deposit === 'keep') return t(due ? 'reservasi.deposit.keepAll' : 'reservasi.deposit.keep');
    if (deposit === 'terms')
      return due && due.refund > 0
        ? t('reservasi.deposit.refundTpl', { amount: fmtIDR(due.refund) })
        : t('reservasi.deposit.forfeit');
    if (isFromAyo) return t('reservasi.deposit.returnAyo');
    return t(due ? 'reservasi.deposit.returnAll' : 'reservasi.deposit.return');
  };
  // After a send that is in doubt, only the same choice is left; otherwise each one is open.
  const can = (deposit: Deposit) => !asked?.sent || asked.sent === deposit;
  const sheet = asked && (
    <ModalSheet
      title={t('reservasi.deposit.titleTpl', {
        name: asked.guest.name,
        amount: fmtIDR(asked.guest.paid),
      })}
      onClose={() => {
        // Closing has to answer as well, or the caller would go on waiting.
        setAsked(null);
        asked.answer(null);
      }}
      footer={
        <>
          {can('keep') && (
            <GhostButton testID="deposit-keep" style={{ flex: 1 }} onPress={() => void decide('keep')}>
              {saidOf('keep')}
            </GhostButton>
          )}
          {can('return') && (
            <GhostButton testID="deposit-return" style={{ flex: 1 }} onPress={() => void decide('return')}>
              {saidOf('return')}
            </GhostButton>
          )}
        </>
      }
    >
      {problem !== '' ? (
        <Note tone="danger">{problem}</Note>
      ) : (
        <Note>
          {[asked.status === 'gone' ? t('reservasi.deposit.gone') : terms, about].filter(Boolean).join(' ')}
        </Note>
      )}
      {open.length > 0 && !asked.sent && (
        <>
          <Text role="heading" style={styles.heading}>
            {t('reservasi.deposit.orUse')}
          </Text>
          {open.map((bill, at) => (
            <BillRow key={bill.id} bill={bill} isFirst={at === 0} onPress={() => void putOn(bill)} />
          ))}
        </>
      )}
      {due && can('terms') && (
        <PrimaryCta
          testID="deposit-terms"
          label={saidOf('terms')}
          sub={
            due.refund > 0 && due.forfeit > 0
              ? t('reservasi.deposit.restTpl', { amount: fmtIDR(due.forfeit) })
              : undefined
          }
          onPress={() => void decide('terms', due.refund)}
        />
      )}
    </ModalSheet>
  );
  return {
    sheet,
    async end(guest, status) {
      if (guest.paid > 0) {
        setProblem('');
        // The id is made once for the question, not for each press, so repeated sends carry the
        // same one.
        return new Promise((answer) => setAsked({ guest, status, eventId: newClientEventId(), answer }));
      }
      // No money is left to settle and the visit is over, so nothing is sent.
      if (status === 'gone') return null;
      await asManager(guest.name, (request) => setReservationStatus(guest.id, status, {}, request));
      return 'ended';
    },
  };
}

const styles = StyleSheet.create({
  heading: { paddingTop: 16, paddingBottom: 4, fontSize: 15, lineHeight: 20, fontWeight: '700' },
});
