import type { RentalCategory, RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { rentalTemplate } from '@meradin/domain/rental/setup/templates';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { putOps } from '../draftStore';
import { RuleSheet } from './RuleSheet';
import { RULE_GROUPS, type RuleGroup, type RuleRow, ruleValue, valueText, withRule } from './ruleRows';

/** How the time of one kind of rental is counted and charged. */
export function RulesPage(props: {
  config: RentalConfig;
  category: RentalCategory;
  outlet: RentalOutlet;
  wide: boolean;
}) {
  const { category, wide } = props;
  const [open, setOpen] = useState<RuleRow | null>(null);
  const [time, floor, special] = RULE_GROUPS.map((group) => (
    <GroupCard
      key={group.id}
      group={group}
      category={category}
      rows={group.rows.filter(({ isFor }) => isFor?.(props) ?? true)}
      onOpen={setOpen}
    />
  ));
  return (
    <View style={[styles.parts, wide && styles.side]}>
      <View style={[styles.part, wide && styles.half]}>
        {time}
        {floor}
      </View>
      <View style={[styles.part, wide && styles.half]}>{special}</View>
      {open && (
        <RuleSheet
          {...props}
          row={open}
          onClose={() => setOpen(null)}
          onPick={(value) => {
            putOps({ op: 'category.put', data: withRule(props.config, category, open.key, value) });
            setOpen(null);
          }}
        />
      )}
    </View>
  );
}

function GroupCard(props: {
  group: RuleGroup;
  category: RentalCategory;
  rows: readonly RuleRow[];
  onOpen: (row: RuleRow) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { group, category } = props;
  const usual = rentalTemplate(category.kind).category;
  return (
    <SettingsCard title={t(`rental.aturan.group.${group.id}`)}>
      {props.rows.map((row, index) => {
        const value = ruleValue(category, row.key);
        const text = valueText(category, row.key, value, t);
        const question = t(`rental.aturan.q.${row.key}`);
        return (
          <Press
            key={row.key}
            label={`${question} ${text}`}
            onPress={() => props.onOpen(row)}
            style={[styles.row, index > 0 && styles.rule, { borderColor: theme.rowRule }]}
          >
            <Text style={styles.question}>{question}</Text>
            <Text
              style={[
                styles.value,
                value === ruleValue(usual, row.key) ? { color: theme.textSub } : styles.own,
              ]}
            >
              {text}
            </Text>
            <I.Chevron size={16} color={theme.textMuted} />
          </Press>
        );
      })}
    </SettingsCard>
  );
}

const styles = StyleSheet.create({
  parts: { gap: 16 },
  side: { flexDirection: 'row', alignItems: 'flex-start' },
  part: { gap: 16 },
  half: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: 8 },
  rule: { borderTopWidth: 1 },
  question: { flex: 3, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  value: { flex: 2, textAlign: 'right', fontSize: 14, lineHeight: 18 },
  own: { fontWeight: '700' },
});
