/*
 * Shows the controls that fit the chosen item: shape and seats for a table, smaller and bigger for
 * a fixture, and for both a way to remove it. It holds no state. Each press is reported at once
 * through a callback, and the new values come back as props, so there is nothing to confirm when
 * it is closed.
 */
import type { RoomTable } from '@meradin/domain/floorplan/placing';
import {
  type FixtureItem,
  isTable,
  type PlanItem,
  TABLE_SHAPES,
  type TableItem,
  type TableShape,
} from '@meradin/domain/floorplan/plan';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { ActionRow } from '../board/ActionButtons';
import { SeatsPicker } from '../edit/SeatsPicker';
import { fixtureName } from '../plan/FixtureFace';

/** What can be done with the chosen thing of a room. */
export function Inspector(props: {
  item: PlanItem;
  /**
   * Undefined for a fixture, and also for a table whose record isn't found. The heading then has
   * an empty code and the picker shows 4 seats.
   */
  table?: RoomTable;
  /**
   * Offered for tables only. It is told nothing of the item, so the caller has to know which one
   * is chosen.
   */
  onEditTable: () => void;
  onShape: (item: TableItem, shape: TableShape) => void;
  /**
   * The seats belong to the table's record, not to the item: the picker reads them from table,
   * while the item is handed back to say which one is meant. A count of 0 is shown as 4 too, but
   * showing it reports nothing.
   */
  onSeats: (item: TableItem, seats: number) => void;
  /**
   * One step bigger or smaller. Both buttons are there at any size, so a limit is for the caller
   * to keep.
   */
  onResize: (item: FixtureItem, step: 1 | -1) => void;
  /**
   * Offered only if width and height differ. A thing of 2 by 1 cells can be turned; one of 2 by 2
   * would cover the same cells as before.
   */
  onTurn: () => void;
  /**
   * One callback for both kinds; only the icon and the words differ, as a table is taken off the
   * plan and a fixture removed.
   */
  onRemove: () => void;
  /**
   * Closes the panel and nothing more: it neither saves nor takes back what was changed.
   */
  onDone: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { item, table, onTurn } = props;
  // A table goes by its code, which comes from the record, as the item knows only the table's id.
  const name = isTable(item) ? t('sellCart.tableTpl', { code: table?.code ?? '' }) : fixtureName(item, t);
  // The row that comes first is marked with isFirst. For a square item the row for turning is
  // missing, so the one for removing takes over the mark; keep the two conditions opposite when
  // changing either.
  return (
    <View testID="plan-inspector" style={styles.inspector}>
      <View style={styles.head}>
        <Text role="heading" numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        {isTable(item) && (
          <Press label={t('tables.edit')} onPress={props.onEditTable} style={styles.headButton}>
            <I.Pencil size={18} color={theme.textSub} />
            <SubText style={styles.edit}>{t('planEditor.edit')}</SubText>
          </Press>
        )}
        <Press label={t('common.done')} onPress={props.onDone} style={styles.headButton}>
          <I.X size={20} color={theme.textSub} />
        </Press>
      </View>
      {isTable(item) ? (
        <>
          <SubText style={styles.label}>{t('planEditor.shape')}</SubText>
          <View style={styles.pair}>
            {TABLE_SHAPES.map((shape) => (
              <ShapeCard
                key={shape}
                shape={shape}
                isChosen={shape === item.shape}
                onPress={() => props.onShape(item, shape)}
              />
            ))}
          </View>
          <SubText style={styles.label}>{t('quickTable.seats')}</SubText>
          <SeatsPicker value={table?.seats || 4} onChange={(seats) => props.onSeats(item, seats)} />
        </>
      ) : (
        <View style={styles.pair}>
          <GhostButton icon={I.Minus} style={styles.share} onPress={() => props.onResize(item, -1)}>
            {t('planEditor.smaller')}
          </GhostButton>
          <GhostButton icon={I.Plus} style={styles.share} onPress={() => props.onResize(item, 1)}>
            {t('planEditor.bigger')}
          </GhostButton>
        </View>
      )}
      <View>
        {item.w !== item.h && (
          <ActionRow isFirst icon={I.RotateCw} label={t('planEditor.turn')} onPress={onTurn} />
        )}
        <ActionRow
          isFirst={item.w === item.h}
          icon={isTable(item) ? I.ArrowU : I.Trash}
          label={t(isTable(item) ? 'planEditor.unplace' : 'planEditor.remove')}
          onPress={props.onRemove}
        />
      </View>
    </View>
  );
}

/**
 * One choice of shape with a small picture of it: 40 by 26 for "rect" and 26 by 26 for the others.
 * A radius of 13, half the side, makes the round one a circle. The label is both read aloud and
 * written below.
 */
function ShapeCard(props: { shape: TableShape; isChosen: boolean; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { shape, isChosen } = props;
  return (
    <Press
      label={t(`planEditor.shape.${shape}`)}
      selected={isChosen}
      onPress={props.onPress}
      style={[
        styles.shape,
        { borderColor: isChosen ? theme.text : theme.chipBorder },
        isChosen && { backgroundColor: theme.chip },
      ]}
    >
      <View
        style={{
          width: shape === 'rect' ? 40 : 26,
          height: 26,
          borderRadius: shape === 'round' ? 13 : 6,
          backgroundColor: isChosen ? theme.text : theme.chipBorder,
        }}
      />
      <Text numberOfLines={1} style={[styles.shapeName, !isChosen && { color: theme.textSub }]}>
        {t(`planEditor.shape.${shape}`)}
      </Text>
    </Press>
  );
}

/**
 * The border of a shape card is equally wide whether chosen or not, and only its colour changes,
 * so the cards don't shift on a tap. Cards and buttons in a pair share the row evenly through
 * flex.
 */
const styles = StyleSheet.create({
  inspector: { gap: 8 },
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  name: { flex: 1, fontSize: 18, lineHeight: 24, fontWeight: '700' },
  headButton: {
    minWidth: 44,
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
  },
  edit: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  label: { paddingTop: 4, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  pair: { flexDirection: 'row', gap: 8 },
  share: { flex: 1, paddingHorizontal: 8 },
  shape: {
    flex: 1,
    height: 76,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  shapeName: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
