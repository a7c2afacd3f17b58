/*
 * Draws the order's controls for the top bar: tabs, order type, place and customer. They read the
 * cart and the till's settings through hooks, and a tap opens a sheet or changes the order. The
 * tabs, order types and place leave themselves out when they have nothing to offer, while the
 * customer chip changes between three forms. `useTabLabels` and `useHasPlace` hold the conditions
 * apart from the drawing, so that other code can ask them too.
 */
import { StyleSheet, View } from 'react-native';
import { useLacksOutlet, useTillOutlet, useTillPairing } from '../api/outlet/useTillOutlet';
import { useChangeGuest } from '../bills/useChangeGuest';
import { useCart, useCartAbout } from '../cart/cartStore';
import { needsTablePick, shownOrderTypes, useOfferedOrderTypes } from '../cart/orderTypes';
import { useT } from '../i18n/I18nProvider';
import { Segment, SegmentTrack } from '../kit/controls/Segment';
import { I, type IconComponent } from '../kit/icons/I';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { useToast } from '../kit/toast/useToast';
import type { OrderType } from '../order/orderType';
import { useTillKind } from '../order/tillKind';
import { useHasQueue, useSellMode } from '../service/queue/queueMode';
import { useWaitingCount } from '../service/queue/useWaiting';
import { useCan } from '../session/permissions/useCan';
import type { BarFit } from '../shell/tablet/fitBar';
import { useHasTables } from '../tables/useHasTables';
import { IntakeSwitch } from '../titipan/intake/IntakeSwitch';
import { useHasIntake } from '../titipan/intake/intakeMode';
import { BarChip } from './BarChip';
import { chooseOrderType } from './order/changeOrderType';
import { cartCustomer, contextChipText } from './order/contextChipText';
import { QueueTabs } from './queue/QueueTabs';
import { openSheet } from './sheets';

/**
 * `satisfies` makes the compiler demand an icon for every order type, so a new type can't be added
 * without one here.
 */
const ICONS = {
  dinein: I.Plate,
  takeaway: I.Bag,
  delivery: I.Bike,
  retail: I.Tag,
  wholesale: I.Box,
} satisfies Record<OrderType, IconComponent>;

/** How the order is served, where, and for whom: the till's part of the top bar. */
export const FnbBarOrder = ({
  fit,
}: {
  /**
   * `userBare` is the flag that brings the place chip down to text only. The tabs take none of
   * these flags and keep their size.
   */
  fit: Pick<BarFit, 'orderTypeIconOnly' | 'customerIconOnly' | 'userBare'>;
}) =>
  // Nobody knows yet whether it sells in a café or a barber's shop.
  useLacksOutlet() ? null : (
    <>
      <Tabs />
      <OrderTypeChip iconOnly={fit.orderTypeIconOnly} />
      <PlaceChip textOnly={fit.userBare} />
      <CustomerChip iconOnly={fit.customerIconOnly} />
    </>
  );

/**
 * Only the number of labels matters here: with none, the wrapper goes too and leaves no empty view
 * in the bar.
 */
function Tabs() {
  if (useTabLabels().length === 0) return null;
  return (
    <View style={styles.tabs}>
      <QueueTabs />
      <IntakeSwitch />
    </View>
  );
}

/** Of `QueueTabs` and `IntakeSwitch`, where they are shown. */
export function useTabLabels(): string[][] {
  const t = useT();
  // Read on its own line, before the `&&` below: a hook behind a false left side would be skipped,
  // and React needs the same hooks in each render.
  const mayServe = useCan('antrian.manage');
  const hasQueue = useHasQueue() && mayServe;
  const count = useWaitingCount(hasQueue);
  const hasIntake = useHasIntake();
  // One inner list for each switch, in the order in which `Tabs` draws them. A count of 3 puts a 3
  // after the queue's name, while 0 adds no digit.
  return [
    ...(hasQueue ? [[t('queue.sell'), `${t('queue.queue')} ${count || ''}`]] : []),
    ...(hasIntake ? [[t('titipanForm.direct'), t('titipanForm.leave')]] : []),
  ];
}

export function OrderTypeChip({ iconOnly = false }: { iconOnly?: boolean }) {
  const t = useT();
  const toast = useToast();
  const outletId = useTillPairing()?.outletId ?? '';
  const isPhone = useIsPhone();
  // With rounds the types are shown even if just one is left; without them it takes at least two.
  const { hasRounds } = useTillKind();
  const current = useCart((cart) => cart.orderType);
  const shown = shownOrderTypes(useOfferedOrderTypes(), current);
  // Nothing to choose from.
  if (shown.length < 2 && !hasRounds) return null;
  return (
    <SegmentTrack role="radiogroup" style={styles.types}>
      {shown.map((type) => (
        <Segment
          key={type}
          role="radio"
          label={t(`orderType.${type}`)}
          icon={iconOnly ? ICONS[type] : undefined}
          iconOnly={iconOnly}
          style={iconOnly && styles.iconOnly}
          selected={type === current}
          onPress={() => {
            // The message depends on what `chooseOrderType` returns. When that is falsy, the tap
            // passes without a toast.
            if (chooseOrderType(type, outletId, isPhone)) toast.show(t('till.putAside'));
          }}
        />
      ))}
    </SegmentTrack>
  );
}

export function ContextChip({ textOnly }: { textOnly?: boolean }) {
  const t = useT();
  const cart = useCartAbout();
  const outlet = useTillOutlet();
  // Where there is no value yet, the label stands in for it, both on the chip and as its spoken
  // label.
  const { icon, label, value } = contextChipText(cart, t, useHasTables(outlet?.id), useIsPhone());
  return (
    <BarChip
      icon={icon}
      text={value || label}
      label={value || label}
      textOnly={textOnly}
      next={needsTablePick(outlet, cart)}
      trailing="opens"
      onPress={() => openSheet({ kind: 'place' })}
    />
  );
}

/** In a shop only what is brought goes anywhere, and where there are no tables nobody sits at one. */
export function useHasPlace(): boolean {
  const { hasRounds } = useTillKind();
  const outlet = useTillOutlet();
  const hasTables = useHasTables(outlet?.id);
  // The order of the tests matters: delivery has a place even without rounds, and nothing else
  // does. With rounds, a type other than dine-in has one at once. Dine-in needs tables, a table
  // already on the cart, or a pick still to be made; so a cart that holds a table keeps its chip
  // even if the outlet shows no tables.
  return useCart((cart) => {
    if (cart.orderType === 'delivery') return true;
    if (!hasRounds) return false;
    return cart.orderType !== 'dinein' || hasTables || cart.table !== null || needsTablePick(outlet, cart);
  });
}

/**
 * `ContextChip` draws itself without asking whether the order has a place; this variant adds that
 * test.
 */
export const PlaceChip = (props: { textOnly?: boolean }) =>
  useHasPlace() ? <ContextChip {...props} /> : null;

/**
 * In queue mode the chip adds someone to the queue, whatever customer the cart has. Otherwise it
 * offers to add a member while there is nobody, and to remove whoever is there.
 */
function CustomerChip({ iconOnly }: { iconOnly: boolean }) {
  const t = useT();
  const isQueue = useSellMode() === 'queue';
  const changeGuest = useChangeGuest();
  const state = cartCustomer(useCartAbout());
  if (isQueue)
    return (
      <BarChip
        icon={I.Plus}
        text={t('queue.add')}
        label={t('queue.give')}
        iconOnly={iconOnly}
        onPress={() => openSheet({ kind: 'joinQueue' })}
      />
    );
  // Any state but `empty` carries a name. A member is removed by setting `customer` to null, a
  // name without a member by emptying `customerName`, so each clears the field it came from.
  return state.kind === 'empty' ? (
    <BarChip
      icon={I.UserPlus}
      text={t('topbar.member')}
      label={t('topbar.addMember')}
      iconOnly={iconOnly}
      onPress={() => openSheet({ kind: 'member' })}
    />
  ) : (
    <BarChip
      icon={I.User}
      text={state.name}
      label={t('topbar.removeMemberTpl', { name: state.name })}
      trailing="clears"
      onPress={() => changeGuest(state.kind === 'member' ? { customer: null } : { customerName: '' })}
    />
  );
}

const styles = StyleSheet.create({
  // A long name gives way to them.
  tabs: { flexShrink: 0, flexDirection: 'row', gap: 8 },
  types: { flexShrink: 0 },
  iconOnly: { width: 44, paddingHorizontal: 0 },
});
