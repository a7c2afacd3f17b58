/*
 * Writes under a cart line who gets the membership and from when to when, or asks for whom it is
 * while that is open. MemberLineNote looks up the plan and leaves lines without one alone; Note
 * then picks the text from the line's dates. LapsingNote is shared with BeginsChoice.
 */
import { StyleSheet } from 'react-native';
import { getCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { CartLine } from '../../order/cartLine';
import { memberDay } from '../members/memberDay';
import { type MemberDates, planOfLine } from './memberLines';
import { useLineDates } from './useLineDates';

/** Whose the membership of a line is, and for which days: the customer hears it before they pay. */
export function MemberLineNote({ line }: { line: CartLine }) {
  const plan = planOfLine(line, getCatalog().knownItemsById);
  return plan ? <Note line={line} isDayPass={plan.day_pass === true} /> : null;
}

function Note({ line, isDayPass }: { line: CartLine; isDayPass: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const dates = useLineDates(line);
  // Gold marks a line that still needs an owner; a day pass never does, so it keeps the quiet
  // colour even without dates.
  const isOpen = !isDayPass && !dates;
  const text = () => {
    if (isDayPass) return t('mbr.line.dayPassSub');
    if (!dates) return t('mbr.line.forWhom');
    const { name, startsOn, endsOn } = dates;
    return t('mbr.line.forNew', { name, from: memberDay(startsOn, locale), to: memberDay(endsOn, locale) });
  };
  return (
    <>
      <Text numberOfLines={2} style={[styles.note, { color: isOpen ? theme.tonesGold.fg : theme.textSub }]}>
        {text()}
      </Text>
      {dates && <LapsingNote dates={dates} />}
    </>
  );
}

/** What begins today takes the place of what runs: its days don't come back. */
export function LapsingNote({ dates: { lapsing } }: { dates: Pick<MemberDates, 'lapsing'> }) {
  const t = useT();
  const theme = useThemeOnly();
  // Callers pass their dates unchecked: at 0 nothing is drawn, at 5 the text gets n = 5.
  return lapsing > 0 ? (
    <Text style={[styles.note, { color: theme.tonesGold.fg }]}>
      {t('mbr.line.lapsingTpl', { n: lapsing })}
    </Text>
  ) : null;
}

const styles = StyleSheet.create({ note: { fontSize: 12.5, lineHeight: 16, fontWeight: '500' } });
