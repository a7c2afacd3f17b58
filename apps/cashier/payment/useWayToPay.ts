import { enginePaymentMethod } from '@meradin/domain/promo/bill/storedPromotion';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { isUsable, usualMethodOf } from './methodGroups';
import { isVoucher } from './payingNow';
import { choiceOfGroup, groupOfChoice, type PaymentChoice } from './paymentChoice';
import { useKept } from './useKept';
import { type SpecialMethods, usePaymentMethods } from './usePaymentMethods';

const inCash: PaymentChoice = { method: 'cash' };

/** How the guest pays what is open now. */
export function useWayToPay(
  payment: object,
  about: {
    first: PaymentChoice | undefined;
    special: SpecialMethods;
    /** By what an offer of the order wants to be paid. */
    askedFor?: readonly string[] | undefined;
    /** Nothing is left to choose a way for. */
    isSettled: boolean;
    /** The guest has a code, which can still be paid. */
    hasCode: boolean;
    /** It was sent: nothing about it changes any more. */
    isSent: boolean;
  },
) {
  const { first, special, askedFor = [], isSettled, hasCode, isSent } = about;
  const isOnline = useOnlineStatus() === 'online';
  const [picked, pick] = useKept<PaymentChoice | undefined>(payment, 'picked', first);
  const { groups, labelOf } = usePaymentMethods({ ...special, isOffline: !isOnline && !hasCode });

  // The outlet's methods may change while the sheet is open. What was sent stays, also when the connection is gone.
  const usable = isSent ? groups : groups.filter(isUsable);
  const known = picked && groupOfChoice(usable, picked);
  const isAskedFor = (method: string) => askedFor.includes(String(enginePaymentMethod(method)));
  const group =
    known ??
    usable.find(({ methods }) => methods.some(isAskedFor)) ??
    usable.find(({ methods }) => !methods.some((method) => isVoucher({ method }))) ??
    usable[0]!;
  const usual = group.methods.find(isAskedFor) ?? usualMethodOf(group);
  const wanted = known && picked ? picked : choiceOfGroup(group, usual);
  return {
    groups,
    labelOf,
    group,
    isOnline,
    choice: isSettled ? inCash : wanted,
    /** Also while nothing is left to pay by it: an offer for that way must not end by itself. */
    wanted: isSettled ? (picked ?? wanted) : wanted,
    pick,
  };
}
