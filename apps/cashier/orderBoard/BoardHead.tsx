/*
 * Draws the chips that filter the board and, where there is room for columns, the tabs that choose
 * the layout. It keeps no state: the present filter and layout come in as props, and a press only
 * reports the wish to the parent. The counts are taken from all cards it is given, so they stay
 * the same whichever chip is active.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { ChipRow } from '../kit/controls/ChipRow';
import { FilterChip } from '../kit/controls/FilterChip';
import { Segment, SegmentTrack } from '../kit/controls/Segment';
import { I } from '../kit/icons/I';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { useThemeOnly } from '../kit/theme/useTheme';
import { BOARD_STATUSES, type BoardCard, type BoardStatus } from './boardCards';
import type { OrdersLayout } from './ordersLayout';
import { useStatusColour } from './useStatusColour';

/**
 * 'semua' leaves the cards unfiltered and 'batal' swaps them for the cancelled orders. The rest
 * are compared with a card's status.
 */
export type BoardFilter = 'semua' | 'batal' | BoardStatus;

interface BoardHeadProps {
  cards: readonly BoardCard[];
  /** How many were given up today; missing while nobody knows. */
  cancelled?: number;
  /** False where the states stand side by side anyway, or nobody tells them. */
  byStatus: boolean;
  filter: BoardFilter;
  onFilter: (filter: BoardFilter) => void;
  /** Null where there is no room for columns. */
  layout: OrdersLayout | null;
  onLayout: (layout: OrdersLayout) => void;
}

/**
 * The ids serve as the value given to onLayout and as the end of the translation key, so `as
 * const` has to keep them literal.
 */
const LAYOUTS = [
  { id: 'list', icon: I.Grid },
  { id: 'cols', icon: I.Columns },
] as const;

/** How many orders are how far, and a way to see only these. */
export function BoardHead(props: BoardHeadProps) {
  const { cards, cancelled, byStatus, filter, onFilter, layout, onLayout } = props;
  const t = useT();
  const paper = useThemeOnly().surface;
  // On a phone the chips get no surface colour to fade into and keep their negative margin on both
  // sides.
  const isPhone = useIsPhone();
  return (
    <View style={styles.head}>
      <ChipRow
        testID="order-filters"
        inset={16}
        style={[styles.filters, !isPhone && styles.inBar]}
        fadesInto={isPhone ? undefined : paper}
      >
        <FilterChip
          label={t('till.allItems')}
          count={cards.length}
          active={filter === 'semua'}
          onPress={() => onFilter('semua')}
        />
        {byStatus &&
          BOARD_STATUSES.map((status) => (
            <StatusChip
              key={status}
              status={status}
              count={cards.filter((card) => card.status === status).length}
              active={filter === status}
              onPress={() => onFilter(status)}
            />
          ))}
        <FilterChip
          label={t('orders.cancelled.today')}
          count={cancelled}
          active={filter === 'batal'}
          onPress={() => onFilter('batal')}
        />
      </ChipRow>
      {layout && (
        <SegmentTrack role="tablist" style={styles.layouts}>
          {LAYOUTS.map(({ id, icon }) => (
            <Segment
              key={id}
              role="tab"
              label={t(`orders.board.layout.${id}`)}
              icon={icon}
              iconOnly
              selected={id === layout}
              onPress={() => onLayout(id)}
            />
          ))}
        </SegmentTrack>
      )}
    </View>
  );
}

/**
 * A component of its own because useStatusColour is a hook, which may not be called inside the map
 * over the statuses. `status` is taken out of the props, and the rest goes to the chip as it is.
 */
function StatusChip(props: { status: BoardStatus; count: number; active: boolean; onPress: () => void }) {
  const t = useT();
  const { status, ...chip } = props;
  return <FilterChip {...chip} label={t(`orders.board.status.${status}`)} dot={useStatusColour(status)} />;
}

/**
 * The margin of -16 matches the inset of 16 given to ChipRow. Off the phone, inBar comes later and
 * sets the right side to 0, so the chips don't slide under the layout tabs.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  // On a phone they scroll out at the edge of the page.
  filters: { flexGrow: 1, flexShrink: 1, flexBasis: 0, marginHorizontal: -16 },
  inBar: { marginRight: 0 },
  layouts: { flexShrink: 0 },
});
