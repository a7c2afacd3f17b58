/*
 * Lays out the selling screen: the menu or the queue fills it, and the order sheet rises over it.
 * `KasirScreen` owns one flag, `open`; the foot bar and the camera raise it, the sheet lowers it,
 * and an effect sets it anew when the cart's epoch or the view changes. The foot shows one thing
 * at a time, with a paid sale before the order and the order before those waiting. `useHasFootBar`
 * gives the same answer to code that has to leave room for it.
 */
import { cartItemCount } from '@meradin/domain/bill/billLine';
import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useCart } from '../cart/cartStore';
import { takeOrderWish } from '../cart/orderWish';
import { useEditorText } from '../catalog/editor/useEditorText';
import { useT } from '../i18n/I18nProvider';
import { fmtNum } from '../kit/format/money';
import { Gradient } from '../kit/Gradient';
import { I } from '../kit/icons/I';
import { useIsCramped } from '../kit/keyboard/useIsCramped';
import { Press } from '../kit/Press';
import { RAIL_WIDTH, SHORT_PHONE } from '../kit/phone/gridLayout';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { useIsSideways } from '../kit/phone/useIsSideways';
import { Sheet } from '../kit/sheet/Sheet';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useTillKind } from '../order/tillKind';
import { useVisit } from '../preorder/visit/visitOf';
import { useSellMode } from '../service/queue/queueMode';
import { useCurrentView } from '../shell/currentView';
import { IntakeSwitch } from '../titipan/intake/IntakeSwitch';
import { SavedSheet } from '../titipan/intake/SavedSheet';
import { ContextChip } from './FnbBarOrder';
import { ProductPane } from './menu/ProductPane';
import { SearchField } from './menu/SearchField';
import { TicketPane } from './order/TicketPane';
import { useLeftToPay } from './order/useLeftToPay';
import { useIsAnyWaiting, WaitingOrders } from './order/WaitingOrders';
import { ChangeToGive } from './pay/ChangeToGive';
import { useShownSale } from './pay/lastSale';
import { PaidSale } from './pay/PaidSale';
import { ChairsOfDay } from './queue/ChairsOfDay';
import { PhoneQueue } from './queue/PhoneQueue';
import { QueueTabs } from './queue/QueueTabs';
import { CameraButton, CameraSell } from './scan/CameraSell';
import { useKnowsPrices } from './useKnowsPrices';

/** The menu fills the screen; the order rises over it. */
export function KasirScreen() {
  const { width } = useWindowDimensions();
  const isPhone = useIsPhone();
  // Not by the window's height: a keyboard changes that, and the field would go from under the finger.
  const isSideways = useIsSideways();
  // Whoever types a name wants to see what has it, and nothing else.
  const isCramped = useIsCramped();
  // Only what the cashier asked for. `OrderSheet` may stay hidden while this is true, because a
  // paid sale goes first.
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  const epoch = useCart((cart) => cart.epoch);
  // A change of this or of `epoch` runs the effect below. On any view but `kasir` the `&&` stops
  // before `takeOrderWish`, so a wish isn't taken while the screen is out of view; on `kasir` its
  // result decides whether the sheet opens.
  const view = useCurrentView();
  const { hasRounds, scans, hasPeople } = useTillKind();
  const isQueue = useSellMode() === 'queue';
  // biome-ignore lint/correctness/useExhaustiveDependencies: the next guest begins at the menu, and so does who comes back.
  useEffect(() => setOpen(view === 'kasir' && takeOrderWish()), [epoch, view]);
  // Built once because it has two possible places: next to the search field when upright, or
  // beside the categories when sideways, where the search row is left out.
  const beside = (
    <>
      {/* On a tablet it stands in the top bar. */}
      {hasRounds && isPhone && <ContextChip />}
      {scans && <CameraButton />}
    </>
  );
  // In queue mode the product pane, foot bar and camera aren't mounted at all, while both sheets
  // stay. When cramped, the tabs, the chairs and the foot bar give their room to the menu. Away
  // from a phone the pane's starting width is the window less `RAIL_WIDTH`.
  return (
    <View style={styles.view}>
      {hasPeople && isPhone && !isCramped && (
        <View style={styles.tabs}>
          <QueueTabs fullWidth />
          <IntakeSwitch fullWidth />
        </View>
      )}
      {hasPeople && !isCramped && <ChairsOfDay scrolls />}
      {isQueue ? (
        <PhoneQueue />
      ) : (
        <>
          {!isSideways && (
            <View style={styles.top}>
              <SearchField onPaper />
              {beside}
            </View>
          )}
          <ProductPane
            startWidth={isPhone ? width : width - RAIL_WIDTH}
            onPhone
            besideCategories={isSideways && beside}
          />
          {!isCramped && <FootBar width={width} onShow={() => setOpen(true)} />}
          {scans && <CameraSell onShowCart={() => setOpen(true)} />}
        </>
      )}
      <OrderSheet open={open} onClose={close} />
      <SavedSheet />
    </View>
  );
}

/**
 * Takes a share of the window's height: 0.89 below `SHORT_PHONE`, otherwise 0.8, so a window of
 * 1000 that isn't short gives 800. `flexShrink` lets the content give way if the sheet has less
 * room than that.
 */
function OrderSheet({ open, onClose }: { open: boolean; onClose: () => void }) {
  const t = useT();
  const { width, height } = useWindowDimensions();
  // At once: what was paid shows in its place.
  const isPaid = useShownSale() !== null;
  return (
    <Sheet open={open && !isPaid} onClose={onClose} label={t('order.title')}>
      <View style={{ height: height * (height < SHORT_PHONE ? 0.89 : 0.8), flexShrink: 1 }}>
        <TicketPane width={width} onClose={onClose} />
      </View>
    </Sheet>
  );
}

/** A bill of which everything was cancelled has to be closed, and may have money to give back. */
const useIsOrderEmpty = (): boolean =>
  useCart(({ order, orderId }) => order.length === 0 && orderId === null);

/** Whether something lies over the foot of the menu. */
export function useHasFootBar(): boolean {
  // These are the tests by which `FootBar` picks its content. Something new at the foot has to be
  // added in both places, or callers won't know that it covers the menu.
  const isEmpty = useIsOrderEmpty();
  const isAnyWaiting = useIsAnyWaiting();
  const isPaid = useShownSale() !== null;
  return !isEmpty || isAnyWaiting || isPaid;
}

/** The order; before there is one, what other guests wait for. */
function FootBar({ width, onShow }: { width: number; onShow: () => void }) {
  // The hooks stand before the first return so that each render runs them all. `useKnowsPrices`
  // may sit inside its condition because nothing returns ahead of it.
  const { surface } = useThemeOnly();
  const isSideways = useIsSideways();
  const isPaid = useShownSale() !== null;
  const isEmpty = useIsOrderEmpty();
  const isAnyWaiting = useIsAnyWaiting();
  // Comes before everything else: without known prices not even a paid sale is shown here.
  if (!useKnowsPrices()) return null;
  // Goes before the order, so a sale just paid is seen even if the cart has lines.
  if (isPaid) return <PaidSale width={width} onPhone />;
  // Also true for an order without lines that still has an id, so the way into it stays open until
  // it is closed.
  if (!isEmpty) {
    return (
      <View style={[styles.foot, isSideways && styles.narrow]}>
        <ChangeToGive floats />
        <CartBar onPress={onShow} />
      </View>
    );
  }
  // Reached only with no sale to show and no order begun. Returning null keeps an empty box with a
  // shadow off the menu.
  if (!isAnyWaiting) return null;
  return (
    <View style={[styles.waiting, { backgroundColor: surface }]}>
      <WaitingOrders />
    </View>
  );
}

function CartBar({ onPress }: { onPress: () => void }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  // A count of 0 drops the item text from the line below the title. An order with an id but no
  // lines then shows `servedBy` alone, and the dot appears only when both parts are there.
  const count = useCart((cart) => cartItemCount(cart.order));
  const servedBy = useCart((cart) => cart.servedBy?.name);
  // Undefined when there is no visit. It is passed on to `useLeftToPay`, so the amount on the bar
  // is what is still due and not the sum of the lines.
  const paidNow = useVisit()?.figures.paidNow;
  const due = useLeftToPay(paidNow);
  const ink = { color: theme.gradients.onBrand };
  return (
    <Press onPress={onPress} style={styles.bar}>
      <Gradient colors={theme.gradients.brand} style={StyleSheet.absoluteFill} />
      <View style={styles.content}>
        <I.Bag color={ink.color} />
        <View style={styles.texts}>
          <Text style={[styles.show, ink]}>{t('order.show')}</Text>
          <Text numberOfLines={1} style={[styles.count, ink]}>
            {[count > 0 && t('order.itemCountTpl', { n: count }), servedBy].filter(Boolean).join(' · ')}
          </Text>
        </View>
        <Text style={[styles.total, ink]}>
          <Text style={styles.symbol}>{'Rp '}</Text>
          {fmtNum(due)}
        </Text>
        <I.Chevron size={18} color={ink.color} />
      </View>
    </Press>
  );
}

/**
 * `foot` and `waiting` are absolute: they lie over the menu and take no height from it. `narrow`
 * has to follow `foot` in the style list, because its `left: 'auto'` undoes the left edge and lets
 * the 380 wide bar keep to the right.
 */
const styles = StyleSheet.create({
  view: { flex: 1, minHeight: 0 },
  tabs: { gap: 6, paddingHorizontal: 16, paddingBottom: 12 },
  top: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, paddingBottom: 12 },
  foot: { position: 'absolute', left: 12, right: 12, bottom: 8 },
  /** Over a low menu, so that more of it can be seen and tapped. */
  narrow: { left: 'auto', width: 380 },
  bar: {
    minHeight: 64,
    borderRadius: 20,
    overflow: 'hidden',
    boxShadow: '0px 10px 28px rgba(29,78,216,0.34)',
  },
  waiting: {
    position: 'absolute',
    right: 12,
    bottom: 8,
    height: 52,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 4,
    borderRadius: 20,
    boxShadow: '0px 8px 24px rgba(15,23,42,0.2)',
  },
  content: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingVertical: 8,
    paddingLeft: 16,
    paddingRight: 14,
  },
  texts: { flex: 1 },
  show: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  count: { fontSize: 12.5, lineHeight: 16, opacity: 0.92 },
  total: { fontSize: 19, lineHeight: 24, fontWeight: '700' },
  symbol: { fontSize: 14, fontWeight: '500', opacity: 0.92 },
});
