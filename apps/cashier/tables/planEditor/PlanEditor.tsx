/*
 * Puts the plan editor together: usePlanEditor holds the work and the steps on it, useSavePlan
 * sends it off, and this component arranges the parts and opens the sheets. The space measured for
 * the room goes into usePlanEditor, whose scale comes back and sizes the room and the shelf. A
 * wide window has the inspector in a column at the side, with the shelf under the room. A narrow
 * one has a single place under the room, where the inspector takes the shelf's turn while
 * something is chosen.
 */
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { I } from '../../kit/icons/I';
import { AppModal } from '../../kit/modal/AppModal';
import { Press } from '../../kit/Press';
import { UnsavedSectionSheet } from '../../kit/settings/UnsavedSectionSheet';
import { ProblemText } from '../../kit/text/ProblemText';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { BoardActionProps } from '../actions/actions';
import { QuickTableCreateSheet } from '../edit/QuickTableCreateSheet';
import { TableEditSheet } from '../edit/TableEditSheet';
import { EditedRoom } from './EditedRoom';
import { Inspector } from './Inspector';
import { LabelSheet } from './LabelSheet';
import { Shelf } from './Shelf';
import { usePlanEditor } from './usePlanEditor';
import { useSavePlan } from './useSavePlan';
import { WhoseRoomSheet } from './WhoseRoomSheet';

/** Below this, what is chosen stands under the room instead of beside it. */
const WIDE_FROM = 900;
/**
 * Width of the contents of the side column; with PAD on both sides the column is 264 + 32 = 296
 * wide.
 */
const SIDE = 264;
const PAD = 16;

/** Lays out the rooms of the outlet, one for each area. */
export function PlanEditor({ outletId, tables, onClose }: BoardActionProps) {
  const t = useT();
  const theme = useThemeOnly();
  const insets = useSafeAreaInsets();
  const window = useWindowDimensions();
  const isNarrow = window.width < WIDE_FROM;
  // Zero until the room's wrapper has been laid out. The wrapper is therefore always rendered, and
  // only EditedRoom waits for a scale above 0.
  const [box, setBox] = useState({ w: 0, h: 0 });
  // One ref for the room and the shelf: EditedRoom attaches it, and what is dragged off the shelf
  // is measured from the same corner.
  const floor = useRef<View>(null);
  // In a narrow window the wrapper is as high as the room in it, so its measured height can't
  // decide the scale: it would start at 0 and stay there. A share of the window stands in for it,
  // 320 of a height of 800. In a wide one the wrapper fills what is left, and the measure holds.
  const editor = usePlanEditor(outletId, tables, isNarrow ? { w: box.w, h: window.height * 0.4 } : box);
  const { work, areas, area, scale, chosen } = editor;
  // Works on the same editor as the view. Its failure goes to the foot, and contested opens the
  // sheet that asks whose room counts, closed through answer or stay.
  const saving = useSavePlan(outletId, editor, onClose);
  const [isLeaving, setLeaving] = useState(false);
  const [isAdding, setAdding] = useState(false);
  // Isn't enough by itself to show the edit sheet: the chosen item must also have a table in
  // standing.
  const [isEditing, setEditing] = useState(false);
  // The number of steps that can be undone, which is also the number named in the foot.
  const changes = work.past.length;
  // An unanswered question counts as a change even when every step has been undone, so leaving
  // still asks and saving stays possible.
  const isChanged = changes > 0 || work.unanswered !== null;
  // Every way of closing comes through here, the cross as well as the modal's own request. During
  // a save it does nothing, and with changes it asks first.
  const leave = () => {
    if (saving.isSaving) return;
    if (isChanged) setLeaving(true);
    else onClose();
  };

  // False with a single area, as there is nothing to switch to, and the narrow layout then leaves
  // out the row as well. An area without a label gets a general name.
  const tabs = areas.length > 1 && (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} style={styles.tabs}>
      <SegmentedTabs
        segments={areas.map(({ key, label }) => ({ id: key, label: label || t('tables.area.lain') }))}
        value={area}
        onChange={editor.openArea}
      />
    </ScrollView>
  );
  // Falsy when nothing is chosen. The layout below relies on that to show the shelf or the hint in
  // its place.
  const inspector = chosen && (
    <Inspector
      item={chosen}
      table={editor.tableAt(chosen)}
      onEditTable={() => setEditing(true)}
      onShape={editor.shape}
      onSeats={editor.seat}
      onResize={editor.resize}
      onTurn={() => editor.turn(chosen)}
      onRemove={() => editor.remove(chosen)}
      onDone={() => editor.choose(null)}
    />
  );
  // Always in sight in a wide window; in a narrow one only while nothing is chosen.
  const shelf = (
    <Shelf
      unplaced={editor.unplaced}
      scale={scale}
      isNarrow={isNarrow}
      floor={floor}
      dragOf={editor.dragOf}
      onPlace={(item) => editor.place(item)}
      onNewTable={() => setAdding(true)}
    />
  );
  // A failure takes the place of the number of changes. The button is off only when nothing has
  // changed and a plan exists already: with base.plan null, a first plan can be saved just as it
  // was proposed, at 0 changes.
  const foot = (
    <View style={[styles.foot, isNarrow && styles.narrowFoot]}>
      {saving.failure ? (
        <ProblemText style={styles.note}>{saving.failure}</ProblemText>
      ) : (
        changes > 0 && <SubText style={styles.note}>{t('planEditor.changesTpl', { n: changes })}</SubText>
      )}
      <PrimaryCta
        label={t('planEditor.save')}
        busy={saving.isSaving}
        disabled={!isChanged && work.base.plan !== null}
        onPress={saving.save}
      />
    </View>
  );
  // Measures the space and centres the room in it. Sizes are rounded down, 703.6 to 703, so the
  // room is never reckoned larger than its space.
  const room = (
    <View
      style={isNarrow ? styles.room : styles.wideRoom}
      onLayout={({ nativeEvent: { layout } }) =>
        setBox({ w: Math.floor(layout.width), h: Math.floor(layout.height) })
      }
    >
      {scale > 0 && (
        <EditedRoom
          room={editor.room}
          scale={scale}
          floor={floor}
          carrying={editor.carrying}
          tableOf={editor.tableOf}
          chosenId={chosen?.id ?? null}
          onChoose={editor.choose}
          dragOf={editor.dragOf}
        />
      )}
    </View>
  );
  // The full record of the chosen table, which the edit sheet needs. It is undefined when nothing
  // or a fixture is chosen, since no id matches then.
  const standing = editor.standing.find(({ id }) => id === (chosen && editor.tableAt(chosen)?.id));

  // While a save runs, the body takes no touches and undo is disabled, so the work can't be
  // changed from there in the meantime. The sheets come after the page, and each is mounted only
  // while it is needed, so it starts afresh when opened again.
  return (
    <AppModal visible onRequestClose={leave} label={t('planEditor.title')}>
      <View
        testID="plan-editor"
        style={[
          styles.page,
          { backgroundColor: theme.surface, paddingTop: insets.top, paddingBottom: insets.bottom },
        ]}
      >
        <View style={styles.head}>
          <Press label={t('common.close')} onPress={leave} style={styles.headButton}>
            <I.X size={22} color={theme.textSub} />
          </Press>
          <Text role="heading" numberOfLines={1} style={[styles.title, isNarrow && styles.grow]}>
            {t('planEditor.title')}
          </Text>
          {!isNarrow && <View style={styles.grow}>{tabs}</View>}
          <Press
            label={t('planEditor.undo')}
            disabled={changes === 0 || saving.isSaving}
            onPress={editor.undo}
            style={[styles.headButton, styles.undo, changes === 0 && styles.off]}
          >
            <I.RotateCcw size={18} color={theme.textSub} />
            <SubText style={styles.undoText}>{t('planEditor.undo')}</SubText>
          </Press>
        </View>
        {isNarrow && tabs && <View style={styles.narrowTabs}>{tabs}</View>}
        <View
          style={[styles.body, !isNarrow && styles.wide]}
          pointerEvents={saving.isSaving ? 'none' : 'auto'}
        >
          <View style={[styles.stage, { backgroundColor: theme.frameBg }]}>
            {room}
            {isNarrow ? (
              <ScrollView contentContainerStyle={styles.panel}>{inspector || shelf}</ScrollView>
            ) : (
              shelf
            )}
          </View>
          {isNarrow ? (
            foot
          ) : (
            <View style={styles.side}>
              <ScrollView style={styles.grow}>
                {inspector || <MutedText style={styles.hint}>{t('planEditor.hint')}</MutedText>}
              </ScrollView>
              {foot}
            </View>
          )}
        </View>
      </View>
      {editor.asksText && <LabelSheet onClose={editor.forgetText} onDone={editor.writeText} />}
      {isAdding && (
        <QuickTableCreateSheet
          outletId={outletId}
          tables={tables}
          area={area}
          onAdded={editor.addTable}
          onClose={() => setAdding(false)}
        />
      )}
      {isEditing && standing && (
        <TableEditSheet table={standing} tables={editor.standing} onClose={() => setEditing(false)} />
      )}
      {saving.contested && (
        <WhoseRoomSheet {...saving.contested} onAnswer={saving.answer} onClose={saving.stay} />
      )}
      {isLeaving && (
        <UnsavedSectionSheet
          section={t('planEditor.title')}
          saving={saving.isSaving}
          onStay={() => setLeaving(false)}
          onDiscard={() => {
            // Comes before onClose, and only on this way out: leaving without changes goes
            // straight to onClose.
            editor.drop();
            onClose();
          }}
          onSave={() => {
            // This sheet goes first, so that it doesn't cover a failure in the foot or the
            // question of whose room counts, either of which can follow from the save.
            setLeaving(false);
            saving.save();
          }}
        />
      )}
    </AppModal>
  );
}

/**
 * Selecting text is off for the whole page, or a drag in a browser would mark the words it passes.
 * The raised zIndex of the room and the stage belongs to carrying: an item on its way from the
 * room to the shelf or the side column would otherwise slip under them. A minWidth or minHeight of
 * 0 lets the flexible parts shrink below their contents.
 */
const styles = StyleSheet.create({
  page: { ...StyleSheet.absoluteFill, userSelect: 'none' },
  head: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 12 },
  headButton: { minWidth: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  grow: { flex: 1, minWidth: 0 },
  tabs: { flexGrow: 0, marginLeft: 8 },
  narrowTabs: { paddingHorizontal: 8, paddingBottom: 8 },
  undo: { flexDirection: 'row', gap: 8, paddingHorizontal: 12 },
  undoText: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  off: { opacity: 0.4 },
  body: { flex: 1, minHeight: 0 },
  wide: { flexDirection: 'row' },
  // What is carried lies above all that is drawn after it.
  stage: {
    flex: 1,
    minWidth: 0,
    minHeight: 0,
    zIndex: 1,
    gap: PAD,
    padding: PAD,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
  },
  room: { zIndex: 1, alignItems: 'center' },
  wideRoom: { flex: 1, minHeight: 0, zIndex: 1, alignItems: 'center' },
  panel: { paddingBottom: PAD },
  side: { width: SIDE + 2 * PAD, paddingHorizontal: PAD, gap: 12 },
  hint: { paddingTop: 10, fontSize: 14, lineHeight: 20 },
  foot: { gap: 8, paddingVertical: PAD },
  narrowFoot: { paddingHorizontal: PAD },
  note: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
});
