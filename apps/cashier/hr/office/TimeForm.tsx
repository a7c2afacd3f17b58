import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { SelectChip } from '../../kit/controls/SelectChip';
import { formatDay } from '../../kit/format/days';
import { PadGrid } from '../../kit/pad/PadGrid';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { type CheckedTime, checkTime, datesFor, likelyDate, type TimeToSet } from './typedTime';

export interface TypedTime {
  digits: string;
  /** Null: the day that goes with what is typed. */
  date: string | null;
}

export const NO_TIME: TypedTime = { digits: '', date: null };

export const checkTyped = (set: TimeToSet, { digits, date }: TypedTime): CheckedTime =>
  checkTime(set, date ?? likelyDate(set, digits), digits, clockNow());

export const dayText = (date: string, locale: string): string =>
  formatDay(new Date(`${date}T12:00:00`), locale).replace(',', '');

/** When somebody came or left, typed on the pad; a time that can't be says why. */
export function TimeForm(props: {
  label: string;
  set: TimeToSet;
  typed: TypedTime;
  onType: (typed: TypedTime) => void;
}) {
  const { set, typed, onType } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { height } = useWindowDimensions();
  const [isTouched, touch] = useState(false);
  const { digits } = typed;
  // A time that stood there is typed over, not typed on.
  const [isAsFound, setAsFound] = useState(digits !== '');
  const checked = checkTyped(set, typed);
  const date = typed.date ?? likelyDate(set, digits);
  const problem = checked.at === null ? checked.problem : null;
  // "1" may become "17", so that only what is complete is wrong.
  const isWrong = problem !== null && (digits.length !== 1 || isTouched);
  const shown =
    digits.length < 3
      ? `${digits.padStart(digits ? 2 : 0, '0') || '––'}.${digits ? '00' : '––'}`
      : `${digits.slice(0, -2).padStart(2, '0')}.${digits.slice(-2)}`;
  const onKey = (key: string) => {
    touch(false);
    setAsFound(false);
    if (key === 'clear') onType({ ...typed, digits: '' });
    else if (key === 'back') onType({ ...typed, digits: digits.slice(0, -1) });
    else if (/^\d$/.test(key)) onType({ ...typed, digits: isAsFound ? key : (digits + key).slice(-4) });
  };
  const restore = () => {
    setAsFound(isAsFound);
    onType(typed);
  };
  return (
    <View style={styles.form}>
      <View
        style={[
          styles.field,
          { borderColor: isWrong ? theme.tonesRose.fg : theme.brand, backgroundColor: theme.surface },
        ]}
      >
        <Text style={{ color: theme.textSub }}>{props.label}</Text>
        <Text testID="typed-time" style={[styles.time, !digits && { color: theme.textMuted }]}>
          {locale.startsWith('id') ? shown : shown.replace('.', ':')}
        </Text>
      </View>
      {isWrong && (
        <Text role="alert" style={{ color: theme.tonesRose.fg }}>
          {t(`hr.time.${problem}`)}
        </Text>
      )}
      <View style={styles.dates}>
        {datesFor(set).map((each) => (
          <SelectChip
            key={each}
            label={dayText(each, locale)}
            selected={each === date}
            onPress={() => {
              touch(true);
              onType({ ...typed, date: each });
            }}
            style={styles.date}
          />
        ))}
      </View>
      <PadGrid
        onKey={onKey}
        restore={restore}
        left={{ k: '', face: '', bare: true }}
        keyHeight={height < 760 ? 44 : 52}
        rowGap={6}
        columnGap={6}
      />
    </View>
  );
}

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
  time: {
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontSize: 36,
    lineHeight: 46,
    fontVariant: ['tabular-nums'],
  },
  dates: { flexDirection: 'row', gap: 8 },
  date: { flex: 1, paddingHorizontal: 4 },
});
