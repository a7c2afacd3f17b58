/*
 * Renders the strip from which tables without a place and new fixtures are put into the room. Each
 * entry is first turned into a provisional plan item at 0,0, and that one object then serves the
 * drag handlers, the press and, for a table, the drawn face. Nothing is stored here: presses and
 * drags leave through the callbacks in the props, and a table stays on the shelf for as long as
 * the caller lists it in `unplaced`.
 */
import { FIXTURE_SIZES, type RoomTable, tableItemId } from '@meradin/domain/floorplan/placing';
import { FIXTURE_KINDS, type FixtureKind, type PlanItem } from '@meradin/domain/floorplan/plan';
import { defaultShape, tableSize } from '@meradin/domain/floorplan/tableShape';
import type { ReactNode, RefObject } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I, type IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { FIXTURE_ICONS } from '../plan/FixtureFace';
import { Draggable, type DragHandlers } from './Draggable';
import { ItemFace } from './ItemFace';

/** Of a thing that has no place yet. */
const newFixture = (kind: FixtureKind): PlanItem => ({
  id: `new-${kind}`,
  kind,
  x: 0,
  y: 0,
  ...FIXTURE_SIZES[kind],
  rot: 0,
});

/**
 * Its id comes from `tableItemId`, which the editor also uses to select the table once it is
 * placed.
 */
const newTableItem = ({ id, seats }: RoomTable): PlanItem => {
  // The shape is settled first because the size depends on it as well as on the seats. The editor
  // passes this shape on when it places the item.
  const shape = defaultShape(seats);
  return {
    id: tableItemId(id),
    kind: 'table',
    tableId: id,
    shape,
    x: 0,
    y: 0,
    ...tableSize(shape, seats),
    rot: 0,
  };
};

/** What can be put into the room: pressed, it goes where there is room; carried, to where it is let go. */
export function Shelf(props: {
  unplaced: readonly RoomTable[];
  /**
   * Table faces are drawn with it. Given the scale of the room, a table looks as large here as it
   * will there.
   */
  scale: number;
  isNarrow: boolean;
  /**
   * Only handed on to each Draggable; it is null until the view behind it is mounted.
   */
  floor: RefObject<View | null>;
  /**
   * Called for each entry on every render, so the handlers belong to the room and scale of that
   * render.
   */
  dragOf: (item: PlanItem) => DragHandlers;
  onPlace: (item: PlanItem) => void;
  onNewTable: () => void;
}) {
  const t = useT();
  const { unplaced, scale, isNarrow, floor, dragOf, onPlace } = props;
  return (
    <View style={isNarrow ? styles.narrow : styles.wide}>
      <View style={!isNarrow && styles.tables}>
        <Title text={t('floorplan.unplaced')} note={unplaced.length > 0 ? t('planEditor.dragHint') : ''} />
        <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.row}>
          <Tile icon={I.Plus} label={t('planEditor.newTable')} onPress={props.onNewTable} />
          {unplaced.map((table) => {
            const item = newTableItem(table);
            return (
              <Draggable key={table.id} inRow drag={dragOf(item)} floor={floor}>
                <Press
                  label={t('planEditor.placeTpl', { name: t('sellCart.tableTpl', { code: table.code }) })}
                  onPress={() => onPlace(item)}
                >
                  <ItemFace item={item} table={table} scale={scale} />
                </Press>
              </Draggable>
            );
          })}
        </ScrollView>
      </View>
      <View style={!isNarrow && styles.things}>
        <Title text={t('planEditor.things')} />
        <Things isNarrow={isNarrow}>
          {FIXTURE_KINDS.map((kind) => {
            // The `new-` id never reaches the plan: the editor gives a placed fixture a fresh
            // UUID. So one tile can be used again and again, and a drop counts as placing, not
            // moving.
            const item = newFixture(kind);
            return (
              <Draggable key={kind} inRow={isNarrow} drag={dragOf(item)} floor={floor}>
                <Tile
                  icon={FIXTURE_ICONS[kind]}
                  label={t(`floorplan.fixture.${kind}`)}
                  onPress={() => onPlace(item)}
                />
              </Draggable>
            );
          })}
        </Things>
      </View>
    </View>
  );
}

/**
 * The note is nested in the title's text, so both share one line and are cut off together.
 */
function Title({ text, note }: { text: string; note?: string }) {
  return (
    <SubText numberOfLines={1} style={styles.title}>
      {text}
      {note ? <Text style={styles.note}>{`  ${note}`}</Text> : null}
    </SubText>
  );
}

/**
 * `inRow` on the Draggables is set where they lie in a horizontal scroller, as here when narrow;
 * keep the two in step.
 */
const Things = ({ isNarrow, children }: { isNarrow: boolean; children: ReactNode }) =>
  isNarrow ? (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.row}>
      {children}
    </ScrollView>
  ) : (
    <View style={[styles.row, styles.wrap]}>{children}</View>
  );

/**
 * The visible label is cut to one line, while Press gets it whole.
 */
function Tile(props: { icon: IconComponent; label: string; onPress: () => void }) {
  const theme = useThemeOnly();
  const { icon: Icon, label } = props;
  return (
    <Press
      label={label}
      onPress={props.onPress}
      style={[styles.tile, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}
    >
      <Icon size={20} color={theme.textSub} />
      <SubText numberOfLines={1} style={styles.name}>
        {label}
      </SubText>
    </Press>
  );
}

/**
 * In the wide layout the columns share the width 2 to 3 after the gap: of 1024 pixels, 24 are gap,
 * 400 go to the tables and 600 to the things. `minWidth: 0` lets a column be narrower than its
 * content.
 */
const styles = StyleSheet.create({
  narrow: { gap: 16 },
  wide: { flexDirection: 'row', gap: 24 },
  tables: { flex: 2, minWidth: 0 },
  things: { flex: 3, minWidth: 0 },
  title: { paddingBottom: 8, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  note: { fontWeight: '400' },
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  wrap: { flexWrap: 'wrap' },
  tile: {
    width: 104,
    height: 68,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 4,
    borderRadius: 14,
  },
  name: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
