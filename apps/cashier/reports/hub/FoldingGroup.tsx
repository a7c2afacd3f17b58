/*
 * Draws one report group as a card whose head folds its rows open and shut. The ids of the open
 * groups live in a store of the module, which all cards share and which outlasts their mounting.
 * During a search found takes over: the card is forced open, its rows are narrowed to the matches
 * and its head can't be pressed, so the stored state is untouched when the search ends.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { createStore, useStore } from '../../platform/createStore';
import type { ReportId } from '../load/reportIds';
import { HubRow } from './HubRow';
import type { HubGroup } from './hubColumns';

/** Still open when somebody comes back from a report. */
const opened = createStore<readonly string[]>(['sales']);

/**
 * Takes the id out if it is there and appends it otherwise, so none is held twice: ['sales']
 * becomes ['sales', 'tax'], and then ['tax'] once sales is pressed.
 */
const toggle = (id: string) =>
  opened.set(opened.get().includes(id) ? opened.get().filter((one) => one !== id) : [...opened.get(), id]);

/** A group on a phone. While somebody looks for something, it shows just that. */
export function FoldingGroup({
  group,
  found,
  onOpen,
}: {
  group: HubGroup;
  /**
   * Undefined while nothing is looked for. An empty set is a search without matches, which hides
   * the card.
   */
  found: ReadonlySet<ReportId> | undefined;
  onOpen: (id: ReportId) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const isOpen = useStore(opened).includes(group.id) || found !== undefined;
  const reports = found ? group.reports.filter(({ id }) => found.has(id)) : group.reports;
  if (reports.length === 0) return null;
  return (
    <View style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
      <Press
        testID={`phone-reports-group-${group.id}`}
        onPress={() => toggle(group.id)}
        disabled={found !== undefined}
        expanded={isOpen}
        style={styles.head}
      >
        <Text role="heading" style={styles.title}>
          {t(`reports.group.${group.id}`)}
        </Text>
        <SubText>{reports.length}</SubText>
        <View style={isOpen && styles.turned}>
          <I.Chevron size={18} color={theme.textMuted} />
        </View>
      </Press>
      {isOpen && reports.map(({ id }) => <HubRow key={id} id={id} isFirst={false} onOpen={onOpen} />)}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 18 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 52, paddingHorizontal: 16 },
  title: { flex: 1, fontSize: 16, lineHeight: 21, fontWeight: '700' },
  turned: { transform: [{ rotate: '90deg' }] },
});
