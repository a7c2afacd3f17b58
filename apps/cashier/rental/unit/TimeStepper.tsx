import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { fmtWall } from '../../kit/format/clock';
import { Press } from '../../kit/Press';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { atClock } from './atClock';

const STEPS = [-30, -5, 5, 30];

/** A time of day that somebody remembers, in steps or, after a tap on it, typed as "1230". */
export function TimeStepper(props: {
  label: string;
  at: number;
  /** The earliest and latest that it can be; seconds, as `at`. */
  range: readonly [number, number];
  utcOffsetMin: number;
  onChange: (at: number) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const [typed, type] = useState<string | null>(null);
  const { at, range, utcOffsetMin } = props;
  const [earliest, latest] = range;
  const found = typed === null ? null : atClock(typed, { at, range, utcOffsetMin });
  const isWrong = typed !== null && typed.length === 4 && found === null;
  return (
    <View style={styles.part}>
      <View style={styles.head}>
        <SubText style={styles.label}>{props.label}</SubText>
        {typed === null ? (
          <Press
            testID="type-time"
            label={`${props.label} ${fmtWall(at * 1000, utcOffsetMin, locale)}`}
            onPress={() => type('')}
          >
            <Text style={styles.time}>{fmtWall(at * 1000, utcOffsetMin, locale)}</Text>
          </Press>
        ) : (
          <View style={styles.field}>
            <TextField
              autoFocus
              mono
              value={typed}
              placeholder="1230"
              keyboardType="number-pad"
              maxLength={5}
              accessibilityLabel={props.label}
              onBlur={() => type(null)}
              onChangeText={(text) => {
                const digits = text.replace(/\D/g, '').slice(0, 4);
                const time = atClock(digits, { at, range, utcOffsetMin });
                type(time === null ? digits : null);
                if (time !== null) props.onChange(time);
              }}
            />
          </View>
        )}
      </View>
      {isWrong && <ProblemText>{t('rental.do.correct.notThen')}</ProblemText>}
      <View style={styles.row}>
        {STEPS.map((minutes) => (
          <Press
            key={minutes}
            label={`${props.label}: ${t(
              minutes < 0 ? 'rental.do.correct.earlierTpl' : 'rental.do.correct.laterTpl',
              { n: Math.abs(minutes) },
            )}`}
            onPress={() => props.onChange(Math.min(latest, Math.max(earliest, at + minutes * 60)))}
            style={[styles.step, { borderColor: theme.chipBorder }]}
          >
            <Text style={styles.stepText}>{minutes < 0 ? `−${-minutes}` : `+${minutes}`}</Text>
          </Press>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 8 },
  field: { width: 120 },
  head: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  time: { fontSize: 32, lineHeight: 38, fontWeight: '700', fontVariant: ['tabular-nums'] },
  row: { flexDirection: 'row', gap: 8 },
  step: {
    flex: 1,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    borderWidth: 1.5,
  },
  stepText: { fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
