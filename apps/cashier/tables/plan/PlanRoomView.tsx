/*
 * Lays a room out as a floor of room.w by room.h cells, each thing set absolutely at its cell
 * times the scale. The order of the children makes three layers: the ground, then what is not a
 * table, then the tables, which so cover a fixture where they overlap. Faces of tables come from
 * the caller. A fixture falls back to a plain face, and lets touches through unless renderFixture
 * is given.
 */
import {
  type FixtureItem,
  isTable,
  type PlanItem,
  type Room,
  type TableItem,
} from '@meradin/domain/floorplan/plan';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { FixtureFace } from './FixtureFace';

/** One room to scale. Tables lie on top, drawn by whoever shows it. */
export function PlanRoomView(props: {
  room: Room;
  /** Pixels for a cell. */
  scale: number;
  renderTable: (item: TableItem) => ReactNode;
  /** Where other things can be taken hold of too. */
  renderFixture?: (item: FixtureItem) => ReactNode;
  /** Lies below everything. */
  ground?: ReactNode;
}) {
  const theme = useThemeOnly();
  const { room, scale, renderFixture } = props;
  // Gives the place only; the face inside brings its own size. At a scale of 40, x 3 and y 2
  // become left 120 and top 80.
  const at = ({ x, y }: PlanItem) => [styles.item, { left: x * scale, top: y * scale }];
  return (
    <View
      testID="plan-room"
      style={[
        styles.floor,
        { width: room.w * scale, height: room.h * scale, backgroundColor: theme.inputBg },
      ]}
    >
      {props.ground}
      {room.items.map(
        (item) =>
          !isTable(item) && (
            <View key={item.id} pointerEvents={renderFixture ? 'auto' : 'none'} style={at(item)}>
              {renderFixture?.(item) ?? (
                <FixtureFace item={item} width={item.w * scale} height={item.h * scale} />
              )}
            </View>
          ),
      )}
      {room.items.filter(isTable).map((item) => (
        <View key={item.id} style={at(item)}>
          {props.renderTable(item)}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  floor: { borderRadius: 16, overflow: 'hidden' },
  item: { position: 'absolute' },
});
