import { moduleState } from '@meradin/domain/outlet/moduleState';
import { titipanOn } from '@meradin/domain/outlet/serviceFeatures';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useEffect } from 'react';
import { getTillOutlet, useTillOutlet } from '../../api/outlet/useTillOutlet';
import { getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { TILL_MODE_PREFIX } from '../../api/storage/keys';
import { keepTitipanBoard, loadTitipanBoard, refreshTitipanBoard } from '../../api/titipan/board';
import { peekTitipanSettings } from '../../api/titipan/titipanSettings';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import { changeCart, getCart, subscribeCart, useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { createStore, useStore } from '../../platform/createStore';
import { type Gate, getShiftGate, useShiftGate } from '../../shift/shiftGate';
import { useEstimateNews } from '../changes/useEstimateNews';
import { newDropOff, whyAtOnce } from './dropOff';
import { sellFirst } from './soldFirst';
import { usePrimedNota } from './usePrimedNota';

type Mode = 'direct' | 'titipan';

/** What the next customer wants, who has said nothing yet: as somebody has chosen in this shift, also before a restart. */
const wanted = createStore<{ outletId: string; shift: string | null; mode: Mode } | null>(null);
const shiftKey = ({ shift }: Gate): string | null => shift?.opened_at ?? null;

function rememberedMode(outletId: string, shift: string | null): Mode | null {
  const now = wanted.get();
  // Many open the drawer only to take the money of the order that stands there: it is their choice, too.
  if (now?.outletId === outletId && (now.shift === shift || now.shift === null)) return now.mode;
  try {
    const stored = shift && JSON.parse(getStringSync(TILL_MODE_PREFIX + outletId) ?? 'null');
    return stored?.shift === shift && ['direct', 'titipan'].includes(stored.mode) ? stored.mode : null;
  } catch {
    return null;
  }
}

/** What an order begins as, as far as the till knows. */
const modeNow = (outletId: string, shift: string | null, settings: TitipanSettings | null): Mode =>
  rememberedMode(outletId, shift) ?? (settings?.till_opens_on === 'direct' ? 'direct' : 'titipan');

/** Whether work that another view brings to the till is of things that stay here, as it would be if tapped there. */
export const beginsAsIntake = (outlet: Outlet): boolean =>
  titipanOn(outlet) &&
  modeNow(outlet.id, shiftKey(getShiftGate()), peekTitipanSettings(outlet.id)) === 'titipan';

function remember(mode: Mode): void {
  const outletId = getTillOutlet()?.id ?? '';
  const shift = shiftKey(getShiftGate());
  wanted.set({ outletId, shift, mode });
  if (shift) setStringSync(TILL_MODE_PREFIX + outletId, JSON.stringify({ shift, mode }));
}

export const useHasIntake = (): boolean => moduleState(useTillOutlet(), 'titipan') === 'on';

/** Whether the order is one of things that stay here. */
export const useIsIntake = (): boolean => {
  const hasIntake = useHasIntake();
  return useCart(({ dropOff, orderId }) => dropOff !== null && orderId === null) && hasIntake;
};

/** The order for which somebody has pressed it, and not only found it so. */
const pressedIn = createStore<number | null>(null);

export function useHasPressedIntake(): boolean {
  const epoch = useStore(pressedIn);
  return useCart((cart) => cart.epoch === epoch);
}

/** Answers why the order that stands here can't be left. */
export function setIntake(isIntake: boolean): ReturnType<typeof whyAtOnce> {
  const why = isIntake ? whyAtOnce(getCart()) : null;
  if (why === 'lines' && getCart().orderId === null) {
    // Somebody has begun to sell, with a package among the things that they were given.
    changeCart((cart) => ({ ...cart, leftDropOff: cart.leftDropOff ?? newDropOff() }));
    if (sellFirst(getTillOutlet()?.id ?? '')) {
      remember('titipan');
      return null;
    }
  }
  if (why) return why;
  remember(isIntake ? 'titipan' : 'direct');
  if (!isIntake) sellInstead();
  else
    changeCart((cart) => ({
      ...cart,
      dropOff: cart.dropOff ?? cart.leftDropOff ?? newDropOff(),
      leftDropOff: null,
      // Nothing is on offer for what stays here.
      promotions: [],
      // A full card pays once they are fetched.
      stampReward: null,
    }));
  return null;
}

/** When a full card pays for what stays here; whoever pays it all now would have nothing left for the card. */
export const stampsWord = ({ dropOff } = getCart()): 'stamp.atPickup' | 'stamp.atPickupOnly' =>
  dropOff?.pay === 'now' ? 'stamp.atPickupOnly' : 'stamp.atPickup';

/** The same by a press, which says what the order loses by it, or why it can't be left here. */
export function useChooseIntake(): (isIntake: boolean) => void {
  const t = useT();
  const toast = useToast();
  return (isIntake) => {
    if (isIntake) pressedIn.set(getCart().epoch);
    const hadOffer = isIntake && getCart().promotions.length > 0;
    const hadStamps = isIntake && getCart().stampReward !== null;
    const why = setIntake(isIntake);
    const isWaiting = isIntake && getCart().dropOff === null;
    const lost = [
      hadOffer && t('titipanForm.noOffers'),
      hadStamps && t(stampsWord()),
      isWaiting && t('titipanForm.soldFirst'),
    ];
    const said = why ? t(`titipanForm.atOnce.${why}`) : lost.filter(Boolean).join(' ');
    if (said) toast.show(said, { tone: 'warn', wrap: true });
  };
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
  // Switched off, it has the view for as long as something hangs there.
  const closedId = !hasIntake && outlet?.vertical === 'service' ? outlet.id : undefined;
  useEffect(() => {
    if (!closedId) return;
    void loadTitipanBoard(closedId).then(async (rows) => {
      if (!rows) await refreshTitipanBoard(closedId);
    });
  }, [closedId]);
  usePrimedNota(outletId);
  useEstimateNews(outletId);
  const settings = useTitipanSettings(outletId);
  const shift = shiftKey(useShiftGate());
  const chosen = useStore(wanted);
  useEffect(() => {
    if (shift && chosen?.outletId === outletId && chosen?.shift === null) remember(chosen.mode);
  }, [shift, chosen, outletId]);
  const now = modeNow(outletId ?? '', shift, settings);
  const epoch = useCart((cart) => cart.epoch);
  // At once: whoever has paid ahead is asked for the session only where the things are.
  useEffect(() => {
    if (!outletId || now === 'direct') return;
    return subscribeCart(() => {
      if (sellFirst(outletId)) toast.show(t('titipanForm.soldFirst'), { tone: 'warn', wrap: true });
    });
  }, [outletId, now, t, toast]);
  const mustSell = useCart((cart) => cart.dropOff !== null && whyAtOnce(cart));
  // biome-ignore lint/correctness/useExhaustiveDependencies: with each new order.
  useEffect(() => {
    const { order, dropOff, orderId } = getCart();
    if (!hasIntake || orderId || order.length > 0 || (now === 'titipan') === (dropOff !== null)) return;
    if (now === 'direct') sellInstead();
    else changeCart((cart) => ({ ...cart, dropOff: newDropOff() }));
  }, [hasIntake, now, epoch]);
  useEffect(() => {
    if (!mustSell) return;
    sellInstead();
    toast.show(t(`titipanForm.atOnce.${mustSell}`), { tone: 'warn', wrap: true });
  }, [mustSell, t, toast]);
}
