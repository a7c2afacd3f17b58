/*
 * Draws two versions of one room as pressable pictures and reports through `onAnswer` which was
 * pressed. One inner function makes both cards: the answer itself, 'mine' or 'theirs', selects the
 * room, the label and the reply. Saving and closing are left to the caller.
 */
import type { RoomTable } from '@meradin/domain/floorplan/placing';
import type { Room } from '@meradin/domain/floorplan/plan';
import { planScale } from '@meradin/domain/floorplan/rooms';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { PlanRoomView } from '../plan/PlanRoomView';
import { ItemFace } from './ItemFace';

/**
 * In pixels. With padding and border a card is 296 + 24 + 3 = 323 wide, so two and the gap of 16
 * take 662 of the sheet's 720.
 */
const PICTURE = { w: 296, h: 200 };

/** Two people have drawn the same room: shows both, and keeps the one that is pressed. */
export function WhoseRoomSheet(props: {
  name: string;
  tables: readonly RoomTable[];
  mine: Room;
  theirs: Room;
  onAnswer: (whose: 'mine' | 'theirs') => void;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  // Below the full width of the sheet the cards stand one above the other; at exactly 720 they are
  // still side by side.
  const isNarrow = useWindowDimensions().width < 720;
  // A room can hold a table that is not in this list; its face is then drawn with `table`
  // undefined.
  const byId = new Map(props.tables.map((table) => [table.id, table]));
  const card = (whose: 'mine' | 'theirs') => {
    const room = props[whose];
    // Worked out for each room, as the two may differ in size; the same table can therefore look
    // larger in one picture.
    const scale = planScale(PICTURE, room, 'contain');
    return (
      <Press
        label={t(`planEditor.${whose}`)}
        onPress={() => props.onAnswer(whose)}
        style={[styles.card, { borderColor: theme.chipBorder }]}
      >
        <View pointerEvents="none">
          <PlanRoomView
            room={room}
            scale={scale}
            renderTable={(item) => <ItemFace item={item} table={byId.get(item.tableId)} scale={scale} />}
          />
        </View>
        <Text style={styles.name}>{t(`planEditor.${whose}`)}</Text>
      </Press>
    );
  };
  return (
    <ModalSheet
      title={t('planEditor.whoseTpl', { area: props.name })}
      subtitle={t('planEditor.whoseAbout')}
      subtitleLines={3}
      width={720}
      onClose={props.onClose}
    >
      <View style={[styles.cards, isNarrow && styles.column]}>
        {card('mine')}
        {card('theirs')}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  cards: { flexDirection: 'row', gap: 16 },
  column: { flexDirection: 'column' },
  card: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 12,
    padding: 12,
    borderRadius: 16,
    borderWidth: 1.5,
  },
  name: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
});
