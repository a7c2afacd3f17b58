/*
 * Puts the header, tabs, open section and foot of one item together, or the next steps once it has
 * just been created. The state lives in the editor store and comes in as `editing`; rows that
 * change in the catalog are fed back into it. A request to leave waits while the discard question
 * is open, and either an answer or a finished save settles it.
 */
import { useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { useIsCramped } from '../../kit/keyboard/useIsCramped';
import { NarrowSettingsProvider } from '../../kit/settings/narrowSettings';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { catalogLists } from '../catalogStore';
import { CreatedNextSteps } from './CreatedNextSteps';
import { DiscardQuestion } from './DiscardQuestion';
import { EditorFoot } from './EditorFoot';
import { EditorHeader } from './EditorHeader';
import { adoptServerRow, hasUnsaved, type ItemEditing, openTab } from './editorStore';
import { type EditorTab, visibleTabs } from './editorTabs';
import { ItemHistory } from './history/ItemHistory';
import { answerLeave, useWaitingLeave } from './leaveEditor';
import { useHasRecipe } from './recipe/recipeStore';

/** One item with all that belongs to it: beside the list, or as a phone's whole screen. */
export function ItemEditor({ editing }: { editing: ItemEditing }) {
  const theme = useThemeOnly();
  const isCramped = useIsCramped();
  useFollowedRow(editing.item?.id);
  const tabs = visibleTabs(editing, { hasRecipe: useHasRecipe(editing.item) });
  // The remembered tab may no longer be among the visible ones; then the first is opened.
  // visibleTabs must therefore give at least one.
  const open = tabs.find(({ id }) => id === editing.tab) ?? tabs[0]!;
  const isLeaving = useWaitingLeave() !== null;
  // Leaves out what is in `typed`, unlike `isSaved` below. It decides whether the common foot
  // joins a tab that has a foot of its own.
  const isUnsaved = hasUnsaved({ ...editing, typed: {} });
  // Whoever has just pressed “Simpan” loses nothing once the answer is there. A sheet that was only closed saves nothing.
  const isKeeping = useRef(false);
  const isSaved = !hasUnsaved(editing);
  // Asked to leave with changes, the first run sets the ref. When the save is done, the next run
  // finds it set and leaves. The ref must be read before it is written, or it would be false again
  // by then. If only `typed` held something, the ref stays false and nobody is sent away.
  useEffect(() => {
    if (isLeaving && isSaved && isKeeping.current) answerLeave(true);
    isKeeping.current = isLeaving && isUnsaved;
  }, [isLeaving, isSaved, isUnsaved]);
  // The scroll view's key changes with the item and the tab, so each opens at its top. The foot's
  // key has only the item, so its open questions don't pass to another one. On a cramped screen
  // the header and the tabs make room.
  return (
    <View testID="item-editor" style={[styles.editor, { backgroundColor: theme.surface }]}>
      {!isCramped && <EditorHeader editing={editing} />}
      {editing.isCreated ? (
        <CreatedNextSteps editing={editing} tabs={tabs} />
      ) : (
        <>
          {tabs.length > 1 && !isCramped && <TabStrip tabs={tabs} openId={open.id} editing={editing} />}
          <KeyboardScrollView
            key={`${editing.eventId} ${open.id}`}
            style={styles.scroll}
            contentContainerStyle={styles.page}
          >
            <NarrowSettingsProvider>
              <open.component />
              {editing.item && <ItemHistory item={editing.item} />}
            </NarrowSettingsProvider>
          </KeyboardScrollView>
          {open.foot && <open.foot />}
          {(isUnsaved || !open.foot) && <EditorFoot key={editing.eventId} editing={editing} />}
        </>
      )}
      <DiscardQuestion open={isLeaving} onAnswer={answerLeave} />
    </View>
  );
}

/** What colleagues and the tabs themselves have written since appears in the fields that nobody has touched. */
function useFollowedRow(id: string | undefined): void {
  // A new item has no id, so no row is found and nothing is adopted. The effect runs again only
  // when the store holds another object for this row.
  const row = useStore(catalogLists, (lists) => lists?.items.find((item) => item.id === id));
  useEffect(() => {
    if (row) adoptServerRow(row);
  }, [row]);
}

/**
 * Marks tabs that need a look with a gold dot. With “handled”, a tap on a chip counts while the
 * keyboard is open, instead of only closing it.
 */
function TabStrip(props: { tabs: readonly EditorTab[]; openId: string; editing: ItemEditing }) {
  const { tabs, openId, editing } = props;
  const t = useT();
  const { tonesGold } = useThemeOnly();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.tabs}
      contentContainerStyle={styles.tabRow}
    >
      {tabs.map(({ id, labelKey, needsLook }) => (
        <FilterChip
          key={id}
          label={t(labelKey)}
          active={id === openId}
          dot={needsLook?.(editing) ? tonesGold.fg : undefined}
          onPress={() => openTab(id)}
        />
      ))}
    </ScrollView>
  );
}

/**
 * Without `flexGrow: 0` the strip of tabs would take height from the section below it.
 */
const styles = StyleSheet.create({
  editor: { flex: 1 },
  tabs: { flexGrow: 0, flexShrink: 0 },
  tabRow: { gap: 8, paddingHorizontal: 16, paddingBottom: 12 },
  scroll: { flex: 1 },
  page: { paddingHorizontal: 16, paddingTop: 4, paddingBottom: 24 },
});
