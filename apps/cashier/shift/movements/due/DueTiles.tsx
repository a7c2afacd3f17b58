import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { FormPart } from '../../../kit/form/FormPart';
import { fmtNum } from '../../../kit/format/money';
import { Press } from '../../../kit/Press';
import { SHORT_PHONE } from '../../../kit/phone/gridLayout';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import type { DueExpense } from './useRecurringDues';

const SHOWN = 2;

/** What has to be paid by now: a tap fills in the pay-out, a second one lets it go. */
export function DueTiles(props: {
  dues: readonly DueExpense[];
  chosen: DueExpense | null;
  /** What the payment settles though nobody chose it. */
  meant: DueExpense | null;
  onChoose: (due: DueExpense | null) => void;
  disabled: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const [showsAll, setShowsAll] = useState(false);
  // What else the money may be for stands below.
  const isLow = useWindowDimensions().height < SHORT_PHONE;
  const { dues, onChoose, disabled } = props;
  const chosen = props.chosen ?? props.meant;
  if (dues.length === 0) return null;
  const isChosen = (due: DueExpense) =>
    due.template_id === chosen?.template_id && due.due_date === chosen.due_date;
  const shown = dues.filter((due, at) => showsAll || at < SHOWN || isChosen(due));
  return (
    <FormPart label={t('pg.due.cardTitle')}>
      {shown.map((due) => {
        const isOn = isChosen(due);
        const ink = isOn ? theme.onChosen : theme.text;
        const isLate = due.lateDays > 0;
        return (
          <Press
            key={due.template_id + due.due_date}
            testID="due-expense"
            selected={isOn}
            disabled={disabled}
            onPress={() => onChoose(isOn && props.chosen ? null : due)}
            style={[
              styles.tile,
              isLow && styles.lowTile,
              { backgroundColor: isOn ? theme.chosen : theme.surface },
              !isOn && { boxShadow: theme.liftShadow },
            ]}
          >
            <View style={[styles.texts, isLow && styles.lowTexts]}>
              <Text numberOfLines={2} style={[styles.name, { color: ink }]}>
                {due.name}
              </Text>
              <Text
                style={[styles.when, { color: isOn ? ink : isLate ? theme.tonesGold.fg : theme.textMuted }]}
              >
                {isLate ? t('pg.due.lateTpl', { n: due.lateDays }) : t('pg.due.today')}
              </Text>
            </View>
            <Text style={[styles.amount, { color: ink }]}>
              {due.amount_varies && '± '}
              {fmtNum(due.amount_minor)}
            </Text>
          </Press>
        );
      })}
      {shown.length < dues.length && (
        <GhostButton onPress={() => setShowsAll(true)}>{t('pg.due.allTpl', { n: dues.length })}</GhostButton>
      )}
    </FormPart>
  );
}

const styles = StyleSheet.create({
  tile: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 9,
    paddingHorizontal: 14,
    borderRadius: 16,
  },
  lowTile: { minHeight: 44, paddingVertical: 4 },
  lowTexts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 8 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  when: { fontSize: 13, lineHeight: 17, fontWeight: '600' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
