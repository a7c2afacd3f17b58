/*
 * Makes the items of PlanRoomView movable and choosable, for fixtures and tables alike. Each is
 * wrapped in a Draggable, for carrying, around a Press, for choosing; a press on the grid behind
 * them clears the choice. While something is carried, the store in carrying moves CarriedItem and
 * fades the item's old place, and the room itself stays as it was.
 */
import type { RoomTable } from '@meradin/domain/floorplan/placing';
import { isTable, type PlanItem, type Room } from '@meradin/domain/floorplan/plan';
import { memo, type RefObject } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../../kit/Press';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { fixtureName } from '../plan/FixtureFace';
import { PlanRoomView } from '../plan/PlanRoomView';
import { CarriedItem } from './CarriedItem';
import type { Carrying } from './carry';
import { Draggable, type DragHandlers } from './Draggable';
import { ItemFace } from './ItemFace';

/**
 * The least size in pixels that an item should offer to a touch.
 */
const FINGER = 40;

/** One room to scale, in which everything can be moved. */
export function EditedRoom(props: {
  room: Room;
  scale: number;
  /**
   * Set on the outer View here and measured by Draggable, which reports positions from its upper
   * left corner.
   */
  floor: RefObject<View | null>;
  carrying: Carrying;
  tableOf: (id: string) => RoomTable | undefined;
  chosenId: string | null;
  onChoose: (id: string | null) => void;
  /**
   * Called for each item on each render. Draggable keeps the latest handlers in a ref, so new
   * objects don't break off a drag.
   */
  dragOf: (item: PlanItem) => DragHandlers;
}) {
  const t = useT();
  const { room, scale, floor, carrying, tableOf, chosenId, onChoose } = props;
  // Serves both as renderFixture and as renderTable, so that every item is held and chosen in the
  // same way. A table that tableOf doesn't find is still drawn, with an empty code, and can still
  // be moved.
  const draw = (item: PlanItem) => {
    const table = isTable(item) ? tableOf(item.tableId) : undefined;
    const label = isTable(item) ? t('sellCart.tableTpl', { code: table?.code ?? '' }) : fixtureName(item, t);
    // What is lacking on each side. One cell at a scale of 24 lacks (40 - 24) / 2 = 8, and gets
    // all of it. At a scale of 16 it lacks 12, but the limit below allows only 6.
    const missing = Math.max(0, Math.floor((FINGER - Math.min(item.w, item.h) * scale) / 2));
    // Not over the middle of its neighbour.
    const reach = Math.min(missing, Math.floor(scale * 0.4));
    return (
      <Draggable drag={props.dragOf(item)} floor={floor}>
        <Press
          testID={`plan-item-${table?.code ?? item.id}`}
          label={label}
          selected={item.id === chosenId}
          reach={reach}
          onPress={() => onChoose(item.id)}
        >
          <Left carrying={carrying} id={item.id}>
            <ItemFace item={item} table={table} scale={scale} isChosen={item.id === chosenId} />
          </Left>
        </Press>
      </Draggable>
    );
  };
  // CarriedItem shares the corner of the floor, so its pixels need no conversion. It stands beside
  // PlanRoomView and not in it, since that one clips what leaves the room, and after it, to be
  // drawn on top.
  return (
    <View ref={floor} style={{ width: room.w * scale, height: room.h * scale }}>
      <PlanRoomView
        room={room}
        scale={scale}
        ground={
          <Press
            role="presentation"
            focusable={false}
            onPress={() => onChoose(null)}
            style={StyleSheet.absoluteFill}
          >
            <Grid columns={room.w} rows={room.h} scale={scale} />
          </Press>
        }
        renderFixture={draw}
        renderTable={draw}
      />
      <CarriedItem carrying={carrying} scale={scale} tableOf={tableOf} />
    </View>
  );
}

/** Its old place stays in sight while something is carried. */
function Left(props: { carrying: Carrying; id: string; children: React.ReactNode }) {
  // Boiled down to yes or no, which changes only when this item is lifted or let go. It is faded
  // and not removed, for the Draggable around it must stay mounted during the drag.
  const isAway = useStore(props.carrying, (carried) => carried?.item.id === props.id);
  return <View style={isAway && { opacity: 0.25 }}>{props.children}</View>;
}

/**
 * Its props are three plain numbers, so memo skips it whenever the size of the room and the scale
 * are unchanged, such as on a new choice.
 */
const Grid = memo(function Grid(props: { columns: number; rows: number; scale: number }) {
  const theme = useThemeOnly();
  const { columns, rows, scale } = props;
  const line = [styles.line, { backgroundColor: theme.rowRule }];
  // Lines between cells only, none on the outer edges: 4 cells at a scale of 30 give 30, 60 and
  // 90. A single cell gives none.
  const inner = (count: number) => Array.from({ length: count - 1 }, (_, at) => (at + 1) * scale);
  return (
    <>
      {inner(columns).map((left) => (
        <View key={`x${left}`} style={[line, styles.upright, { left }]} />
      ))}
      {inner(rows).map((top) => (
        <View key={`y${top}`} style={[line, styles.level, { top }]} />
      ))}
    </>
  );
});

const styles = StyleSheet.create({
  line: { position: 'absolute' },
  upright: { top: 0, bottom: 0, width: 1 },
  level: { left: 0, right: 0, height: 1 },
});
