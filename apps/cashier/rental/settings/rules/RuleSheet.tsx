import type { RentalCategory, RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { rentalRuleExamples } from '@meradin/domain/rental/setup/ruleExamples';
import { rentalTemplate } from '@meradin/domain/rental/setup/templates';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../../api/http/serverClock';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { amountDigits } from '../../../kit/form/digitsAfter';
import { TextField } from '../../../kit/form/TextField';
import { fmtIDR, fmtNum } from '../../../kit/format/money';
import { timeSpan } from '../../../kit/format/timeSpan';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Press } from '../../../kit/Press';
import { padMoney } from '../../../kit/pad/padValue';
import { MutedText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { ApplyButton } from '../../ApplyButton';
import { hm } from '../../tariff/tariffText';
import { choicesOf, type RuleRow, type RuleValue, ruleValue, valueText } from './ruleRows';

/** The choices of a rule, with what a guest would pay under each. */
export function RuleSheet(props: {
  config: RentalConfig;
  category: RentalCategory;
  outlet: RentalOutlet;
  row: RuleRow;
  onPick: (value: RuleValue) => void;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { config, category, outlet, row, onPick } = props;
  const current = ruleValue(category, row.key);
  const choices = choicesOf(row, current);
  const usual = ruleValue(rentalTemplate(category.kind).category, row.key);
  const [typed, setTyped] = useState(row.typed && current !== null ? String(current) : '');
  const example = useMemo(
    () => rentalRuleExamples(config, outlet, category.id, row.key, choices, Math.floor(clockNow() / 1000)),
    [config, outlet, category.id, row.key, choices],
  );
  return (
    <ModalSheet
      width={520}
      title={t(`rental.aturan.q.${row.key}`)}
      titleLines={2}
      subtitle={
        example
          ? t('rental.aturan.example', {
              day: t(`rental.cfg.day.${example.weekday + 1}`),
              time: hm(example.startMin, locale),
              dur: timeSpan(example.minutes, t),
            })
          : category.name
      }
      subtitleLines={2}
      onClose={props.onClose}
      footer={
        row.typed && <ApplyButton disabled={padMoney(typed) === 0} onPress={() => onPick(padMoney(typed))} />
      }
    >
      <View role="radiogroup" style={styles.choices}>
        {choices
          .filter((value) => !row.typed || value === null)
          .map((value) => {
            const chosen = value === current;
            const line = chosen ? theme.text : theme.chipBorder;
            const text = valueText(category, row.key, value, t);
            const amount = example?.amounts[String(value)];
            return (
              <Press
                key={String(value)}
                role="radio"
                checked={chosen}
                label={text}
                onPress={() => onPick(value)}
                style={[
                  styles.choice,
                  { borderColor: line, backgroundColor: chosen ? theme.chip : theme.surface },
                ]}
              >
                <View style={styles.texts}>
                  <Text style={styles.name}>{text}</Text>
                  {value === usual && <MutedText style={styles.usual}>{t('rental.aturan.usual')}</MutedText>}
                </View>
                {amount !== undefined && <Text style={styles.amount}>{fmtIDR(amount)}</Text>}
              </Press>
            );
          })}
        {row.typed && (
          <TextField
            mono
            prefix="Rp"
            value={typed && fmtNum(padMoney(typed))}
            maxLength={12}
            keyboardType="number-pad"
            accessibilityLabel={t(`rental.aturan.q.${row.key}`)}
            placeholder={t('rental.aturan.amount')}
            onChangeText={(text) => setTyped(amountDigits(text))}
          />
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  choices: { gap: 8 },
  choice: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 8,
    paddingHorizontal: 16,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  texts: { flex: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  usual: { fontSize: 13, lineHeight: 18 },
  amount: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
