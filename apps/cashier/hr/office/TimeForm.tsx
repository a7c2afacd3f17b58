/*
 * Lets a time be typed as up to four digits, with a day that is either picked or derived from
 * them. The parent owns the TypedTime: useTimeEntry turns keys and picked days into new values for
 * it, and TimeField shows the value with its problem, if any. The parent and the field both judge
 * it through checkTyped, so that the button and the message go by the same rules.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { formatDay } from '../../kit/format/days';
import { PadGrid } from '../../kit/pad/PadGrid';
import { useIsPadTight } from '../../kit/pad/padRoom';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { type CheckedTime, checkTime, datesFor, likelyDate, type TimeToSet } from './typedTime';

export interface TypedTime {
  /**
   * Without a separator: 16 is 16.00 and 1707 is 17.07.
   */
  digits: string;
  /** Null: the day that goes with what is typed. */
  date: string | null;
  /** It stood there already, and is typed over, not typed on. */
  isFound?: boolean;
}

export const NO_TIME: TypedTime = { digits: '', date: null };

/**
 * A picked day wins; otherwise the likely one is worked out anew with each digit. The current time
 * goes into the check as well, so a result may change without a key.
 */
export const checkTyped = (set: TimeToSet, { digits, date }: TypedTime): CheckedTime =>
  checkTime(set, date ?? likelyDate(set, digits), digits, clockNow());

/**
 * Noon without a zone is read as the device's own time, which keeps the date from slipping to the
 * day before or after. The comma goes, so that "Jum, 1 Jan" becomes "Jum 1 Jan".
 */
export const dayText = (date: string, locale: string): string =>
  formatDay(new Date(`${date}T12:00:00`), locale).replace(',', '');

/** When somebody came or left, as it is typed: what stands in the field, and what the keys do to it. */
export function useTimeEntry(set: TimeToSet, typed: TypedTime, onType: (typed: TypedTime) => void) {
  // Set by picking a day and cleared by any key, so that a lone digit shows its problem once a day
  // is picked after it.
  const [isTouched, touch] = useState(false);
  const { digits, date, isFound } = typed;
  return {
    set,
    typed,
    isTouched,
    // Keeps isFound, so that a found time can still be typed over after the day was changed.
    pickDate: (next: string) => {
      touch(true);
      onType({ ...typed, date: next });
    },
    // What a key sets has no isFound, so the second digit is added to the first. A fifth digit
    // pushes out the oldest: 1707 and 3 give 7073. Clearing keeps a picked day, and keys that are
    // neither a digit nor clear or back change nothing.
    onKey: (key: string) => {
      touch(false);
      if (key === 'clear') onType({ digits: '', date });
      else if (key === 'back') onType({ digits: digits.slice(0, -1), date });
      else if (/^\d$/.test(key)) onType({ digits: isFound ? key : (digits + key).slice(-4), date });
    },
    restore: () => onType(typed),
  };
}

type TimeEntry = ReturnType<typeof useTimeEntry>;

/** The time and its day; one that can't be says why. */
export function TimeField({ label, entry }: { label: string; entry: TimeEntry }) {
  const { set, typed, isTouched } = entry;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const isTight = useIsPadTight();
  const { digits } = typed;
  const checked = checkTyped(set, typed);
  // The same fallback as in checkTyped, so that the selected chip is the day that was checked.
  const date = typed.date ?? likelyDate(set, digits);
  const problem = checked.at === null ? checked.problem : null;
  // "1" may become "17", so that only what is complete is wrong.
  const isWrong = problem !== null && (digits.length !== 1 || isTouched);
  // Up to two digits are hours, beyond that the last two are minutes: 1 shows 01.00, 16 shows
  // 16.00, 170 shows 01.70 and 1707 shows 17.07. Nothing typed shows dashes.
  const shown =
    digits.length < 3
      ? `${digits.padStart(digits ? 2 : 0, '0') || '––'}.${digits ? '00' : '––'}`
      : `${digits.slice(0, -2).padStart(2, '0')}.${digits.slice(-2)}`;
  return (
    <View style={styles.form}>
      <View
        style={[
          styles.field,
          isTight && styles.low,
          { borderColor: isWrong ? theme.tonesRose.fg : theme.brand, backgroundColor: theme.surface },
        ]}
      >
        <SubText>{label}</SubText>
        <Text
          testID="typed-time"
          style={[styles.time, isTight && styles.smaller, !digits && { color: theme.textMuted }]}
        >
          {locale.startsWith('id') ? shown : shown.replace('.', ':')}
        </Text>
      </View>
      {isWrong && <ProblemText>{t(`hr.time.${problem}`)}</ProblemText>}
      <View style={styles.dates}>
        {datesFor(set).map((each) => (
          <SelectChip
            key={each}
            label={dayText(each, locale)}
            selected={each === date}
            onPress={() => entry.pickDate(each)}
            style={styles.date}
          />
        ))}
      </View>
    </View>
  );
}

/**
 * The bare key at the left only fills its place in the grid; onKey ignores its empty name.
 */
export const TimeKeys = ({ entry }: { entry: TimeEntry }) => (
  <PadGrid
    onKey={entry.onKey}
    restore={entry.restore}
    left={{ k: '', face: '', bare: true }}
    keyHeight={52}
    rowGap={6}
    columnGap={6}
  />
);

/**
 * Digits of equal width keep the time from shifting while it is typed.
 */
const styles = StyleSheet.create({
  form: { gap: 10 },
  field: {
    minHeight: 68,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 18,
    borderWidth: 2,
    borderRadius: 16,
  },
  low: { minHeight: 48 },
  time: {
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontSize: 36,
    lineHeight: 46,
    fontVariant: ['tabular-nums'],
  },
  smaller: { fontSize: 26, lineHeight: 34 },
  dates: { flexDirection: 'row', gap: 8 },
  date: { flex: 1, paddingHorizontal: 4 },
});
