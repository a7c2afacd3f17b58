import { enginePaymentMethod } from '@meradin/domain/promo/bill/storedPromotion';
import { isUsable, type PaymentMethodGroup, usualMethodOf } from './methodGroups';
import { isVoucher } from './payingNow';
import { choiceOfGroup, groupOfChoice, type PaymentChoice } from './paymentChoice';

const inCash: PaymentChoice = { method: 'cash' };

/** How the guest pays what is open now. */
export function wayToPay(
  groups: readonly PaymentMethodGroup[],
  about: {
    picked: PaymentChoice | undefined;
    /** By what an offer of the order wants to be paid. */
    askedFor: readonly string[] | undefined;
    /** Nothing is left to choose a way for. */
    isSettled: boolean;
    /** It was sent: nothing about it changes any more. */
    isSent: boolean;
  },
) {
  const { picked, askedFor = [], isSettled, isSent } = about;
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
    group,
    choice: isSettled ? inCash : wanted,
    /** Also while nothing is left to pay by it: an offer for that way must not end by itself. */
    wanted: isSettled ? (picked ?? wanted) : wanted,
  };
}
