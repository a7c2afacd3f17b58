/*
 * Shows the outlet's online orders in four tabs, with the layout following the measured width. The
 * inbox is loaded once in Orders, split by section, and handed to one of two lists: Actions for
 * what needs an answer, Cards for the rest. The chosen tab lives in a store outside the
 * components, while the time that drives the countdowns is read in each list, so a tick doesn't
 * redraw the whole page.
 */
import type { MarketplaceInbox, MarketplaceOrder } from '@meradin/wire/marketplace/marketplaceOrders';
import { type ReactNode, useMemo, useState } from 'react';
import { FlatList, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { ChipRow } from '../kit/controls/ChipRow';
import { FilterChip } from '../kit/controls/FilterChip';
import { I } from '../kit/icons/I';
import { LoadFrame } from '../kit/load/LoadFrame';
import { SkeletonRows } from '../kit/settings/SkeletonRows';
import { Tray } from '../kit/Tray';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { createStore, useStore } from '../platform/createStore';
import { InTopBar } from '../shell/tablet/InTopBar';
import { useMinuteNow } from '../sync/useMinuteNow';
import { ActionCard, isForPacker } from './ActionCard';
import { DoneCard } from './DoneCard';
import { byDeadline } from './deadlines';
import { OrderCard } from './OrderCard';
import { PackCard } from './PackCard';
import { PackFoot } from './PackFoot';
import { PickListSheet } from './pickList/PickListSheet';
import { ReturnSheet } from './returns/ReturnSheet';
import { ShopNotes } from './ShopNotes';
import { useMarketplaceOutlet } from './useMarketplaceOutlet';
import { useOnlineInbox } from './useOnlineInbox';

/**
 * The order here is the order of the tabs. The ids must match those of the inbox sections, and
 * they are also part of the translation keys.
 */
const SECTIONS = ['tindakan', 'dikemas', 'dikirim', 'selesai'] as const;
type Section = (typeof SECTIONS)[number];

/** Survives the turn of a tablet. Null until somebody chooses. */
const chosen = createStore<Section | null>(null);

/**
 * Both lists use the same step, so countdowns move at one pace in every tab.
 */
const TICK_MS = 20_000;
const PAGE_PAD = 16;
/**
 * A further column is added only when each can be at least this wide.
 */
const CARD_MIN = 340;
/**
 * Each cell has half of this as padding, so two neighbours make up the full gap. The list's
 * negative margin takes back the half at its outer edges.
 */
const GAP = 10;

/** What the outlet's shops on marketplaces have sold: what to answer, to pack, and what came back. */
export function OnlineOrdersView() {
  // The key makes another outlet start with fresh state, so nothing of the previous one's page is
  // carried over.
  const outletId = useMarketplaceOutlet();
  return outletId ? <Orders key={outletId} outletId={outletId} /> : null;
}

function Orders({ outletId }: { outletId: string }) {
  const t = useT();
  const { inbox, state, savedAt, reload } = useOnlineInbox(outletId);
  // Sorted anew only when the inbox changes, not on each measured width or change of tab.
  const orders = useMemo(() => bySection(inbox), [inbox]);
  // The window's width is a first guess until the layout reports the real one.
  const [width, setWidth] = useState(useWindowDimensions().width);
  const wanted = useStore(chosen);
  // Until somebody chooses, the tab follows the orders: actions while there is one for the packer,
  // otherwise packing. After a tap the choice stays, even when that tab runs empty.
  const section = wanted ?? (orders.tindakan.some(isForPacker) ? 'tindakan' : 'dikemas');
  // 800 wide gives 768 / 340, so 2 columns. 360 wide gives 328 / 340, which rounds down to 0 and
  // is raised to 1.
  const columns = Math.max(1, Math.floor((width - 2 * PAGE_PAD) / CARD_MIN));
  const notes = inbox && <ShopNotes shops={inbox.shops} isBrief={section !== 'tindakan'} />;
  // The key of Cards holds the column count because a FlatList can't change `numColumns` while
  // mounted; a new key builds a new list. The two sheets stand outside the tabs, so a change of
  // tab doesn't unmount them.
  return (
    <Tray isPadded onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}>
      <InTopBar>
        <ChipRow inset={PAGE_PAD} style={styles.tabs}>
          {SECTIONS.map((id) => (
            <FilterChip
              key={id}
              label={t(`mkord.tab.${id}`)}
              count={orders[id].length}
              active={id === section}
              onPress={() => chosen.set(id)}
            />
          ))}
        </ChipRow>
      </InTopBar>
      <LoadFrame
        testID="online-orders"
        state={state}
        savedAt={savedAt}
        onRetry={() => void reload()}
        skeleton={<SkeletonRows rows={4} height={150} />}
        style={styles.content}
      >
        {section === 'tindakan' ? (
          <Actions orders={orders.tindakan} columns={columns} notes={notes} />
        ) : (
          <Cards
            key={`${section} ${columns}`}
            section={section}
            columns={columns}
            notes={notes}
            outletId={outletId}
            inbox={inbox}
            orders={orders[section]}
          />
        )}
      </LoadFrame>
      {section === 'dikemas' && <PackFoot orders={orders.dikemas} />}
      <PickListSheet outletId={outletId} orders={orders.dikemas} />
      <ReturnSheet />
    </Tray>
  );
}

function bySection(inbox: MarketplaceInbox | undefined): Record<Section, readonly MarketplaceOrder[]> {
  // A section that isn't in the inbox, or an inbox not yet loaded, gives an empty list, so the
  // tabs can count without checks.
  const of = (wanted: Section) => inbox?.sections.find(({ id }) => id === wanted)?.orders ?? [];
  // Copied before sorting, since `sort` would reorder the inbox itself. Sent and finished orders
  // keep the order they came in.
  return {
    tindakan: [...of('tindakan')].sort(byDeadline),
    dikemas: [...of('dikemas')].sort(byDeadline),
    dikirim: of('dikirim'),
    selesai: of('selesai'),
  };
}

interface CardsProps {
  /**
   * Actions are drawn by their own component, so they can't be passed here.
   */
  section: Exclude<Section, 'tindakan'>;
  orders: readonly MarketplaceOrder[];
  columns: number;
  notes: ReactNode;
  outletId: string;
  inbox: MarketplaceInbox | undefined;
}

/** In as many columns as there is room for. */
function Cards({ section, orders, columns, notes, outletId, inbox }: CardsProps) {
  const t = useT();
  const now = useMinuteNow(true, TICK_MS);
  // One shortage may name several orders and then shows on the card of each.
  const shortOf = (order: MarketplaceOrder) =>
    inbox?.stock_short.filter(({ order_ids }) => order_ids.includes(order.id)) ?? [];
  const card = (order: MarketplaceOrder) => {
    if (section === 'dikemas') return <PackCard order={order} short={shortOf(order)} now={now} />;
    if (section === 'selesai') return <DoneCard order={order} outletId={outletId} />;
    // Missing parts are dropped twice: first within the parcel text, then the whole text if
    // neither courier nor number is known, so no blank fact is left.
    const parcel = [order.courier, order.tracking_no].filter(Boolean).join(' ');
    return <OrderCard order={order} facts={[parcel, order.buyer_city].filter(Boolean)} />;
  };
  // The width in percent keeps a card in a last row that isn't full as narrow as the others.
  // `extraData` carries the time, because the list doesn't redraw its rows while `data` is the
  // same.
  return (
    <FlatList
      data={orders}
      numColumns={columns}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <View style={{ width: `${100 / columns}%`, padding: GAP / 2 }}>{card(item)}</View>
      )}
      ListHeaderComponent={<View style={styles.notes}>{notes}</View>}
      ListEmptyComponent={<Empty text={t(`mkord.empty.${section}`)} />}
      extraData={now}
      initialNumToRender={9}
      windowSize={5}
      style={styles.list}
      contentContainerStyle={styles.listContent}
    />
  );
}

/** Whoever packs reads their own first; the owner's stand beside them where there is room. */
function Actions(props: { orders: readonly MarketplaceOrder[]; columns: number; notes: ReactNode }) {
  const t = useT();
  const now = useMinuteNow(true, TICK_MS);
  const { orders, columns } = props;
  // Each order falls into exactly one group, and filtering keeps the order by deadline within it.
  const groups = [
    { id: 'forPacker', own: orders.filter(isForPacker) },
    { id: 'forOwner', own: orders.filter((order) => !isForPacker(order)) },
  ];
  // With one column the groups stand below each other, the packer's first; with more they become
  // two lanes, however many columns would fit. No orders at all show the large empty state, while
  // a single empty group just says so under its heading.
  return (
    <ScrollView style={styles.list} contentContainerStyle={styles.listContent}>
      <View style={styles.notes}>{props.notes}</View>
      {orders.length === 0 && <Empty text={t('mkord.empty.tindakan')} />}
      <View style={columns > 1 && styles.lanes}>
        {orders.length > 0 &&
          groups.map(({ id, own }) => (
            <View key={id} style={columns > 1 && styles.lane}>
              <Text role="heading" style={styles.group}>
                {t(`mkord.act.${id}`)} <MutedText style={styles.group}>{own.length}</MutedText>
              </Text>
              {own.map((order) => (
                <View key={order.id} style={styles.cell}>
                  <ActionCard order={order} now={now} />
                </View>
              ))}
              {own.length === 0 && <MutedText style={styles.none}>{t('mkord.act.none')}</MutedText>}
            </View>
          ))}
      </View>
    </ScrollView>
  );
}

function Empty({ text }: { text: string }) {
  const { textMuted } = useThemeOnly();
  return (
    <View style={styles.empty}>
      <I.Truck size={32} color={textMuted} />
      <MutedText style={styles.emptyText}>{text}</MutedText>
    </View>
  );
}

const styles = StyleSheet.create({
  // On a phone they scroll out at the edge of the page.
  tabs: { marginHorizontal: -PAGE_PAD },
  content: { flex: 1, minHeight: 0 },
  list: { flex: 1, marginHorizontal: -GAP / 2 },
  listContent: { paddingBottom: 24 },
  notes: { paddingHorizontal: GAP / 2 },
  lanes: { flexDirection: 'row' },
  lane: { flex: 1, minWidth: 0 },
  cell: { padding: GAP / 2 },
  group: { paddingHorizontal: GAP / 2, paddingVertical: 6, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  none: { padding: GAP / 2, fontSize: 14, lineHeight: 20 },
  empty: { alignItems: 'center', gap: 12, paddingTop: 96, paddingHorizontal: 24 },
  emptyText: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
