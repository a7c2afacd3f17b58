import { moduleState } from '@meradin/domain/outlet/moduleState';
import { useEffect } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { keepTitipanBoard } from '../../api/titipan/board';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import { changeCart, getCart, useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { createStore, useStore } from '../../platform/createStore';
import { newDropOff, whyAtOnce } from './dropOff';
import { usePrimedNota } from './usePrimedNota';

/** What the next customer wants, who has said nothing yet. Null: as the outlet begins. */
const wanted = createStore<'direct' | 'titipan' | null>(null);

export const useHasIntake = (): boolean => moduleState(useTillOutlet(), 'titipan') === 'on';

/** Whether the order is one of things that stay here. */
export const useIsIntake = (): boolean => {
  const hasIntake = useHasIntake();
  return useCart(({ dropOff, orderId }) => dropOff !== null && orderId === null) && hasIntake;
};

/** Answers why the order that stands here can't be left. */
export function setIntake(isIntake: boolean): ReturnType<typeof whyAtOnce> {
  const why = isIntake ? whyAtOnce(getCart()) : null;
  if (why) return why;
  wanted.set(isIntake ? 'titipan' : 'direct');
  if (!isIntake) sellInstead();
  else
    changeCart((cart) => ({
      ...cart,
      ...{ dropOff: cart.dropOff ?? cart.leftDropOff ?? newDropOff(), leftDropOff: null },
      // Nothing is on offer for what stays here.
      promotions: [],
    }));
  return null;
}

const sellInstead = () =>
  changeCart((cart) => ({ ...cart, dropOff: null, leftDropOff: cart.dropOff ?? cart.leftDropOff }));

/** Each new order begins as the last one, and a parked one goes on as it was. */
export function useIntakeFollowsCart(): void {
  const t = useT();
  const toast = useToast();
  const outlet = useTillOutlet();
  const hasIntake = useHasIntake();
  const outletId = hasIntake ? outlet?.id : undefined;
  useEffect(() => (outletId ? keepTitipanBoard(outletId) : undefined), [outletId]);
  usePrimedNota(outletId);
  const settings = useTitipanSettings(outletId);
  const now = useStore(wanted) ?? (settings?.till_opens_on === 'direct' ? 'direct' : 'titipan');
  const epoch = useCart((cart) => cart.epoch);
  const mustSell = useCart((cart) => cart.dropOff !== null && whyAtOnce(cart));
  // biome-ignore lint/correctness/useExhaustiveDependencies: with each new order.
  useEffect(() => {
    const { order, dropOff, orderId } = getCart();
    if (!hasIntake || dropOff || orderId || order.length > 0 || now === 'direct') return;
    changeCart((cart) => ({ ...cart, dropOff: newDropOff() }));
  }, [hasIntake, now, epoch]);
  useEffect(() => {
    if (!mustSell) return;
    sellInstead();
    toast.show(t(`titipanForm.atOnce.${mustSell}`), { tone: 'warn', wrap: true });
  }, [mustSell, t, toast]);
}
