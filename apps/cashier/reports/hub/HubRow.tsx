/*
 * Draws one report as a row to press, with its name and its question both looked up in the
 * translations by its id, and hands that id to onOpen. HubCard and FoldingGroup both list their
 * reports with it.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { ReportId } from '../load/reportIds';

export function HubRow(props: {
  id: ReportId;
  /**
   * Leaves out the rule above the row. FoldingGroup passes false even for its first row, as its
   * head stands above that.
   */
  isFirst: boolean;
  /** Somebody looks for something else. */
  isFaded?: boolean;
  onOpen: (id: ReportId) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const name = t(`reports.item.${props.id}`);
  return (
    <Press
      testID={`reports-hub-row-${props.id}`}
      label={t('reports.hub.openTpl', { name })}
      onPress={() => props.onOpen(props.id)}
      style={[styles.row, props.isFaded && styles.faded]}
    >
      <View style={[styles.texts, !props.isFirst && [styles.next, { borderColor: theme.rowRule }]]}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        <SubText numberOfLines={2} style={styles.question}>
          {t(`reports.ask.${props.id}`)}
        </SubText>
      </View>
    </Press>
  );
}

/**
 * The side padding is on row and the rule on the texts within, so the rule begins where the text
 * does.
 */
const styles = StyleSheet.create({
  row: { paddingHorizontal: 16 },
  faded: { opacity: 0.3 },
  texts: { minHeight: 56, justifyContent: 'center', paddingVertical: 8 },
  next: { borderTopWidth: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  question: { fontSize: 13, lineHeight: 17 },
});
