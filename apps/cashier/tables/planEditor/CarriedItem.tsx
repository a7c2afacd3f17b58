/*
 * Shows the item being dragged at the finger's pixel position, and under it a frame on the cells
 * where it would land. Both come from the carrying store, which is null when nothing is carried.
 * Touches pass through the whole layer, so it never gets in the way of the drag it draws.
 */
import type { RoomTable } from '@meradin/domain/floorplan/placing';
import { isTable } from '@meradin/domain/floorplan/plan';
import { StyleSheet, View } from 'react-native';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import type { Carrying } from './carry';
import { ItemFace } from './ItemFace';

/** What the finger carries, above everything else, and the place where it lands. */
export function CarriedItem(props: {
  carrying: Carrying;
  scale: number;
  tableOf: (id: string) => RoomTable | undefined;
}) {
  const theme = useThemeOnly();
  // Read here and not in the room, so that a move of the finger needs to redraw only this layer.
  const carried = useStore(props.carrying);
  if (!carried) return null;
  const { scale } = props;
  const { item, left, top, spot, isOutside } = carried;
  // Without a free spot the frame still shows, in rose, on the nearest cell: left 130 at a scale
  // of 40 is 3.25, so cell 3 at 120 pixels. Outside the room there is no frame.
  const at = spot ?? { x: Math.round(left / scale), y: Math.round(top / scale) };
  return (
    <View pointerEvents="none" style={StyleSheet.absoluteFill}>
      {!isOutside && (
        <View
          testID={spot ? 'lands-here' : 'has-no-place'}
          style={[
            styles.place,
            { left: at.x * scale, top: at.y * scale, width: item.w * scale, height: item.h * scale },
            spot
              ? { borderColor: theme.brandText, backgroundColor: theme.brandTint }
              : { borderColor: theme.tonesRose.fg, backgroundColor: theme.tonesRose.bg },
          ]}
        />
      )}
      <View style={[styles.carried, { left, top, opacity: isOutside ? 0.6 : 0.9 }]}>
        <ItemFace item={item} table={isTable(item) ? props.tableOf(item.tableId) : undefined} scale={scale} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', borderWidth: 2, borderRadius: 12 },
  carried: { position: 'absolute' },
});
