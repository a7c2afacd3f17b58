/*
 * Draws what follows a save of many goods: the names that were saved, how many rows stayed behind
 * and why, and the ways to go on. The names and the states of the remaining rows come in as props,
 * and nothing is kept here. The buttons act on the draft store: they clear `done` or close the
 * whole draft, and two of them then open another view.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCapMode } from '../../session/permissions/useCan';
import { openView } from '../../shell/currentView';
import { changeBulk, closeBulkAdd } from './bulkAddStore';
import type { BulkRowState } from './bulkRows';

/** Why rows are still in the list, in the order in which it is said. */
const REASONS: Readonly<Record<string, readonly BulkRowState['kind'][]>> = {
  incompleteTpl: ['noName', 'noPrice'],
  duplicateTpl: ['exists', 'dupName', 'dupBarcode', 'barcodeUsed'],
  refusedTpl: ['refused'],
  retryTpl: ['ready', 'pending'],
};

/** What was saved just now, what is left, and what a shop does next. */
export function BulkDone({ names, states }: { names: readonly string[]; states: readonly BulkRowState[] }) {
  const t = useT();
  const theme = useThemeOnly();
  // Whatever isn't 'deny' counts as allowed. It decides on both the hint and the button that leads
  // to the count.
  const mayCount = useCapMode('inventory.adjust') !== 'deny';
  // Groups come out in the order of REASONS, and one without rows adds nothing. Two rows of
  // noPrice, one of exists and the empty last row give two parts, with the counts 2 and 1. 'empty'
  // is in no group, so the waiting row never counts as left.
  const left = Object.entries(REASONS).flatMap(([key, kinds]) => {
    const count = states.filter(({ kind }) => kinds.includes(kind)).length;
    return count > 0 ? [t(`phone.bulkAdd.${key}`, { count })] : [];
  });
  const isLeft = left.length > 0;
  // Only `done` is replaced: the rows, the category and the unanswered batches stay in the draft.
  const back = () => changeBulk(() => ({ done: null }));
  const goTo = (view: string) => {
    // With rows left the draft stays open in the store; without any it goes back to null.
    if (isLeft) back();
    else closeBulkAdd();
    openView(view);
  };
  return (
    <View style={styles.page}>
      <View style={[styles.tick, { backgroundColor: theme.tonesGreen.bg }]}>
        <I.Check size={32} color={theme.tonesGreen.fg} />
      </View>
      <Text role="heading" style={styles.title}>
        {t('phone.bulkAdd.savedTpl', { count: names.length })}
      </Text>
      {isLeft && (
        <Text style={[styles.line, { color: theme.tonesGold.fg }]}>
          {t('phone.bulkAdd.doneLeftTpl', { reasons: left.join(' · ') })}
        </Text>
      )}
      <ScrollView style={[styles.names, { backgroundColor: theme.surface }]}>
        {names.map((name, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the names never change
          <View key={at} style={styles.name}>
            <I.Check size={16} color={theme.tonesGreen.fg} />
            <Text numberOfLines={1} style={styles.nameText}>
              {name}
            </Text>
          </View>
        ))}
      </ScrollView>
      {mayCount && <SubText style={styles.line}>{t('phone.bulkAdd.doneHint')}</SubText>}
      <View style={styles.buttons}>
        {mayCount && <PrimaryCta label={t('phone.bulkAdd.doneCount')} onPress={() => goTo('stok')} />}
        <GhostButton onPress={() => goTo('kasir')}>{t('phone.bulkAdd.doneSell')}</GhostButton>
        <GhostButton onPress={back}>{t(`phone.bulkAdd.${isLeft ? 'doneFix' : 'doneMore'}`)}</GhostButton>
      </View>
    </View>
  );
}

/**
 * The list of names takes no more height than it needs and shrinks to scroll when it is long,
 * while the automatic margin keeps the buttons at the bottom.
 */
const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 16 },
  tick: { width: 64, height: 64, borderRadius: 32, alignItems: 'center', justifyContent: 'center' },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '700', textAlign: 'center' },
  line: { fontSize: 14, lineHeight: 19, textAlign: 'center', maxWidth: 440 },
  names: { flexGrow: 0, flexShrink: 1, width: '100%', maxWidth: 440, borderRadius: 14 },
  name: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 40, paddingHorizontal: 14 },
  nameText: { flex: 1, fontSize: 15, lineHeight: 20 },
  buttons: { width: '100%', maxWidth: 440, gap: 8, marginTop: 'auto' },
});
