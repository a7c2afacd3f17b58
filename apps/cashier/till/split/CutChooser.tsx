/*
 * Offers the cashier a choice of two to six guests to share one unit of a bill line. It keeps no
 * state: the present cut comes in through the props, and each choice leaves as a `cut` or `join`
 * action through `onPick`, after which `onClose` takes the card away. The amount under each number
 * is worked out from the unit price by `cutParts` on every render.
 */
import { cutParts } from '@meradin/domain/money/cutParts';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { SplitLine } from './splitLines';
import type { PickAction } from './splitPick';

const PEOPLE = [2, 3, 4, 5, 6];

/** Among how many guests one unit of a line is shared. */
export function CutChooser(props: {
  line: SplitLine;
  /**
   * Undefined while the units are whole: then no choice is marked, and the button that joins the
   * parts again is left out.
   */
  cut: number | undefined;
  isPhone: boolean;
  onPick: (action: PickAction) => void;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { line, cut, onPick, onClose } = props;
  const { name, price } = line.line;
  // Both the choices and the join button end here, so the action is sent before the card closes.
  // Cancel calls `onClose` alone and leaves the pick as it was.
  const choose = (action: PickAction) => {
    onPick(action);
    onClose();
  };
  return (
    <View style={[styles.card, { backgroundColor: theme.frameBg }]}>
      <Text style={styles.title}>{t('split.page.cutTitleTpl', { item: name })}</Text>
      <View role="radiogroup" style={styles.choices}>
        {PEOPLE.map((parts) => {
          const isChosen = parts === cut;
          // Only the first part is shown, and it stands for what each guest pays. The `!` relies
          // on `cutParts` giving at least one part for every number in `PEOPLE`.
          const each = cutParts(price, price, parts)[0]!.money;
          return (
            <Press
              key={parts}
              role="radio"
              checked={isChosen}
              onPress={() => choose({ type: 'cut', line, parts })}
              style={[
                styles.choice,
                props.isPhone && styles.third,
                { backgroundColor: isChosen ? theme.chosen : theme.surface },
              ]}
            >
              <Text style={[styles.people, isChosen && { color: theme.onChosen }]}>
                {t('split.page.cutPeopleTpl', { n: parts })}
              </Text>
              <Text style={[styles.each, { color: isChosen ? theme.onChosen : theme.textMuted }]}>
                {t('split.page.cutEachTpl', { amount: fmtIDR(each) })}
              </Text>
            </Press>
          );
        })}
      </View>
      <View style={styles.buttons}>
        {cut !== undefined && (
          <GhostButton onPress={() => choose({ type: 'join', line })}>{t('split.page.cutJoin')}</GhostButton>
        )}
        <GhostButton onPress={onClose}>{t('split.page.cutCancel')}</GhostButton>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: 12, marginBottom: 10, borderRadius: 14 },
  title: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  choice: {
    flexGrow: 1,
    flexBasis: 80,
    minHeight: 62,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
  },
  third: { flexBasis: '30%' },
  people: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  each: { fontSize: 12.5, lineHeight: 16, fontWeight: '500', fontVariant: ['tabular-nums'] },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: 8 },
});
