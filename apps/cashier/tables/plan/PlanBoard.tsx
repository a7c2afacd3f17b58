/*
 * Draws one area of the floor plan, scaled to the space on screen, and lists the tables that have
 * no place in it as chips below. The area's tables are matched with the plan first; what is placed
 * is drawn through PlanRoomView, the rest goes to the chips. Both get the same onPick, so a table
 * without a place can still be chosen. The room appears once the frame has been measured and gives
 * a scale above zero.
 */
import type { RoomTable } from '@meradin/domain/floorplan/placing';
import type { PlanDoc } from '@meradin/domain/floorplan/plan';
import { planScale, resolveRoom } from '@meradin/domain/floorplan/rooms';
import { useMemo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { BoardTable } from '../board/useTablesBoard';
import { PlanRoomView } from './PlanRoomView';
import { PlanTable } from './PlanTable';
import { PLAN_TONES, type PlanLook, toneColors } from './planTones';

/**
 * A table with no seats set counts as 0, since the plan's type wants a number.
 */
export const roomTableOf = ({ table }: BoardTable): RoomTable => ({
  id: table.id,
  code: table.code,
  seats: table.seats ?? 0,
});

/** One area as it is laid out, with who sits where. */
export function PlanBoard(props: {
  plan: PlanDoc;
  area: string;
  /** Of all areas there are. */
  areas: readonly string[];
  /** Of this area. */
  places: readonly BoardTable[];
  /** Of what is rented by the hour, which says more than a table. */
  lookOf?: (tableId: string) => PlanLook | undefined;
  /** The others fade. */
  isShown: (tableId: string) => boolean;
  currentId?: string | null;
  now: number;
  onPick: (tableId: string) => void;
  onMore?: (tableId: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { plan, area, areas, places, now, onPick, onMore } = props;
  // Zero until onLayout reports the frame; a later change of size renders the room again at a new
  // scale. Rounding down keeps the box from being larger than the real frame.
  const [box, setBox] = useState({ w: 0, h: 0 });
  // Compared by identity: a caller that passes new arrays on each render makes the room resolve
  // each time.
  const { room, unplaced } = useMemo(
    () => resolveRoom(plan, area, places.map(roomTableOf), areas),
    [plan, area, areas, places],
  );
  const byId = new Map(places.map((place) => [place.table.id, place]));
  // For the dots of the chips. A look from lookOf wins over the table's status, and an id with
  // neither gets the tone of 'kosong'.
  const toneOf = (id: string) =>
    toneColors(props.lookOf?.(id)?.tone ?? PLAN_TONES[byId.get(id)?.status ?? 'kosong'], theme).ink;
  // One factor for both directions keeps the proportions: at a scale of 40, a table of 2 by 1 is
  // drawn 80 by 40.
  const scale = planScale(box, room, 'contain');
  return (
    <View style={styles.board}>
      <View
        style={styles.frame}
        onLayout={({ nativeEvent: { layout } }) =>
          setBox({ w: Math.floor(layout.width), h: Math.floor(layout.height) })
        }
      >
        {scale > 0 && (
          <PlanRoomView
            room={room}
            scale={scale}
            renderTable={(item) => {
              // An item whose table isn't among the places yields undefined here, and nothing is
              // drawn for it.
              const place = byId.get(item.tableId);
              return (
                place && (
                  <PlanTable
                    place={place}
                    shape={item.shape}
                    width={item.w * scale}
                    height={item.h * scale}
                    isFaded={!props.isShown(item.tableId)}
                    isCurrent={props.currentId === item.tableId}
                    look={props.lookOf?.(item.tableId)}
                    now={now}
                    onPick={onPick}
                    onMore={onMore}
                  />
                )
              );
            }}
          />
        )}
      </View>
      {unplaced.length > 0 && (
        <ScrollView horizontal style={styles.unplaced} contentContainerStyle={styles.chips}>
          <SubText style={styles.about}>{t('floorplan.unplaced')}</SubText>
          {unplaced.map(({ id, code }) => (
            <FilterChip key={id} label={code} dot={toneOf(id)} active={false} onPress={() => onPick(id)} />
          ))}
        </ScrollView>
      )}
    </View>
  );
}

/**
 * A minHeight of 0 lets the board and frame shrink below their content, and a flexGrow of 0 stops
 * the chip row from taking height from the room.
 */
const styles = StyleSheet.create({
  board: { flex: 1, minHeight: 0, gap: 12, paddingBottom: 16 },
  frame: { flex: 1, minHeight: 0, alignItems: 'center' },
  unplaced: { flexGrow: 0 },
  chips: { alignItems: 'center', gap: 8 },
  about: { marginRight: 4, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
