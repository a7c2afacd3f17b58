/*
 * Tells that an item has been made and offers what can follow. The tabs come from the editor and
 * are narrowed to those that still have something to suggest. Nothing is kept here: each button
 * hands over to the editor store, which opens a tab, starts another item or closes the editor.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { addItem, closeEditor, type ItemEditing, openTab } from './editorStore';
import type { EditorTab } from './editorTabs';
import { useSoldSoFar } from './outlets/useSoldSoFar';
import { PhotoAsk } from './PhotoAsk';
import { useEditorText } from './useEditorText';

/** The item is sold from now on, or counted. Most often the next one follows, or its sizes and options do. */
export function CreatedNextSteps(props: { editing: ItemEditing; tabs: readonly EditorTab[] }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  // `base` isn't shown. It goes to addItem, so that the next item starts from the same base as
  // this one.
  const { draft, base, item } = props.editing;
  // The hook returns a function, which is called at once with the item. An empty answer leaves the
  // line out.
  const soldSoFar = useSoldSoFar()(item);
  // Any status but `nonaktif` counts as sold. It picks the title and decides whether the places
  // are told at all.
  const isSold = draft.status !== 'nonaktif';
  // A tab needs a `nextKey` to be offered. One without `isDone` can't say that it is finished, so
  // it stays on offer; one with it goes as soon as it answers true.
  const steps = props.tabs.filter(({ nextKey, isDone }) => nextKey && !isDone?.(props.editing));
  return (
    <View style={styles.page}>
      <ScrollView contentContainerStyle={styles.news}>
        <View style={[styles.tick, { backgroundColor: theme.tonesGreen.bg }]}>
          <I.Check size={32} color={theme.tonesGreen.fg} />
        </View>
        <Text style={styles.title}>
          {t(`catalogItemEditor.created.${isSold ? 'titleTpl' : 'keptTpl'}`, {
            name: draft.name['id-ID'] ?? '',
          })}
        </Text>
        {isSold && soldSoFar && <SubText style={styles.places}>{soldSoFar}</SubText>}
        <PhotoAsk />
        {steps.length > 0 && (
          <View style={styles.steps}>
            <MutedText style={styles.caption}>{t('catalogItemEditor.created.nextTitle')}</MutedText>
            {steps.map(({ id, nextKey = '' }) => (
              <Press
                key={id}
                onPress={() => openTab(id)}
                style={[styles.step, { borderColor: theme.chipBorder }]}
              >
                <Text style={styles.stepText}>{t(nextKey)}</Text>
                <I.Chevron color={theme.textMuted} />
              </Press>
            ))}
          </View>
        )}
      </ScrollView>
      <View style={styles.foot}>
        <GhostButton onPress={closeEditor} style={styles.second}>
          {t('catalogItemEditor.created.done')}
        </GhostButton>
        <PrimaryCta
          icon={I.Plus}
          label={t('catalogItemEditor.created.another')}
          onPress={() => addItem(base)}
          style={styles.main}
        />
      </View>
    </View>
  );
}

/**
 * With `flexGrow` a short page fills the height and stands in its middle, while a longer one still
 * scrolls. In the foot, `main` takes twice the share of `second`.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  news: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 16, paddingHorizontal: 24 },
  tick: { width: 72, height: 72, borderRadius: 36, alignItems: 'center', justifyContent: 'center' },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700', textAlign: 'center' },
  places: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
  steps: { alignSelf: 'stretch', gap: 8, marginTop: 16 },
  caption: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  step: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 52,
    paddingHorizontal: 16,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  stepText: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  foot: { flexDirection: 'row', gap: 8, padding: 16 },
  second: { flex: 1 },
  main: { flex: 2 },
});
