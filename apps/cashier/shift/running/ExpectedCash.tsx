/*
 * Lays out the cash a drawer should hold as one large amount, with the terms behind it underneath.
 * Two cases return before the terms are worked out: a drawer that needs no count and a blind
 * count, each with a note instead of figures. Where onOpening is given, the opening row carries a
 * button to correct it, in the blind layout as well as in the full one.
 */
import { expectedCashTerms } from '@meradin/domain/shift/drawerCount';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtColumn } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { FittedAmount } from '../../payment/FittedAmount';
import { skipsCashCount } from '../cashCount';
import { NoteRow } from '../NoteRow';
import { type CashDrawerMode, cashDrawerModeOf } from '../outletCashMode';
import { cashTermKey } from '../sections/shiftSections';

/** What the drawer should hold, and why. Hidden from whoever counts it blind. */
export function ExpectedCash(props: {
  report: Parameters<typeof expectedCashTerms>[0] & { cash_drawer_mode?: CashDrawerMode };
  isBlind: boolean;
  room: number;
  /** Where what lay there first can still be put right. */
  onOpening?: (() => void) | undefined;
}) {
  const { report, isBlind, room } = props;
  const t = useT();
  const theme = useThemeOnly();
  // An empty drawer that nobody counts is no secret.
  if (skipsCashCount(cashDrawerModeOf(report.cash_drawer_mode), report.expected_cash)) {
    return <NoteRow tone={theme.tonesSteel} icon={I.Check} text={t('tanpaTunai.heroTitle')} />;
  }
  // Comes after the check above, so somebody who counts blind also gets the plain note for a
  // drawer that needs no count.
  if (isBlind) {
    // The opening row has its name and its button here but no amount.
    return (
      <View>
        <NoteRow tone={theme.tonesSteel} icon={I.EyeOff} text={t('closeShift.blind.previewHidden')} />
        {props.onOpening && (
          <View style={[styles.term, styles.alone]}>
            <SubText style={styles.termName}>{t('closeShift.row.opening')}</SubText>
            <Correct onPress={props.onOpening} />
          </View>
        )}
      </View>
    );
  }
  const terms = expectedCashTerms(report);
  // The order counts: below, the row at 0 gets the button, and the rows at 0 and 1 show even when
  // they are 0. With an opening of 100 000, no cash sales and 50 000 out, three rows appear: 100
  // 000, 0 and -50 000. Nothing out becomes -0, which still equals 0 and is left out. The keys
  // serve as React keys too, so they must differ from each other.
  const rows: [key: string, amount: number][] = [
    ['closeShift.row.opening', terms.opening],
    ['closeShift.row.cashSales', terms.cashIn],
    ...terms.named.map(([name, amount]): [string, number] => [cashTermKey(name), amount]),
    ['closeShift.row.otherIn', terms.otherIn],
    ['closeShift.row.out', -terms.out],
  ];
  return (
    <View>
      <SubText style={styles.label}>{t('closeShift.shouldBe')}</SubText>
      <FittedAmount
        amount={terms.expected}
        size={44}
        lineHeight={56}
        room={room}
        symbolColor={theme.textMuted}
      />
      <View style={styles.terms}>
        {rows.map(
          ([key, amount], at) =>
            (at < 2 || amount !== 0) && (
              <View key={key} style={styles.term}>
                <SubText style={styles.termName}>{t(key)}</SubText>
                {at === 0 && props.onOpening && <Correct onPress={props.onOpening} />}
                <Text style={styles.termAmount}>{fmtColumn(amount)}</Text>
              </View>
            ),
        )}
      </View>
    </View>
  );
}

/**
 * Grows into the free room of its row, so the area to press is wider than the word on it.
 */
function Correct({ onPress }: { onPress: () => void }) {
  const t = useT();
  const { brandText } = useThemeOnly();
  return (
    <Press onPress={onPress} style={styles.correct}>
      <Text style={[styles.termName, { color: brandText }]}>{t('till.float.correct')}</Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  terms: { marginTop: 8, marginBottom: 8 },
  term: {
    minHeight: 28,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  alone: { marginTop: 8 },
  termName: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '500' },
  correct: { flexGrow: 1, minHeight: 44, justifyContent: 'center' },
  termAmount: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
