/*
 * Offers the start minutes of a day as chips and hands the pressed one to the parent, which keeps
 * the choice. The usual hours begin as a short stretch around the chosen one and can be opened in
 * full; the outside hours stay hidden behind a switch of their own. Below them stands who has the
 * taken times. Only the two switches are state here, so the chips follow `chosen` as it comes in.
 */
import type { TakenTime } from '@meradin/domain/booking/day/plan';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { clockOfMinute, fmtWall } from '../../kit/format/clock';
import { MutedText } from '../../kit/text/Text';

/**
 * A chip is a quarter of the width, so eight fill two rows where there is room.
 */
const SHOWN = 8;

/** The free hours of a day around the chosen one, those outside of the outlet's, and who has the others. */
export function HourPart(props: {
  label: string;
  starts: readonly number[];
  chosen: number | null;
  taken: readonly TakenTime[];
  utcOffsetMin: number;
  /** Whoever takes one of these has said that somebody will be there. */
  outside?: readonly number[];
  /**
   * `isOutside` tells from which of the two lists the minute was pressed.
   */
  onChoose: (minute: number, isOutside: boolean) => void;
}) {
  const t = useT();
  const locale = useLocale();
  // Nothing sets this back, so the full list stays open as long as the part is mounted.
  const [isAll, showAll] = useState(false);
  const [showsOutside, showOutside] = useState(false);
  const { starts, chosen, taken, utcOffsetMin, outside = [] } = props;
  // One earlier hour is kept in view before the chosen one. No choice, or one that is not among
  // `starts`, begins at the front.
  const at = chosen === null ? 0 : Math.max(0, starts.indexOf(chosen) - 1);
  // Keeps the stretch full near the end. Of 20 starts with index 19 chosen, `at` is 18 and `from`
  // is 12, so 12 to 19 are shown; with fewer than eight, the outer `Math.max` lifts the negative
  // number to 0.
  const from = Math.max(0, Math.min(at, starts.length - SHOWN));
  const shown = isAll ? starts : starts.slice(from, from + SHOWN);
  const wall = (ms: number) => fmtWall(ms, utcOffsetMin, locale);
  // A minute may run past midnight: 1470 is labelled as minute 30, while the key, the test id and
  // the callback keep 1470.
  const hour = (minute: number, isOutside: boolean) => (
    <View key={minute} style={styles.hour}>
      <SelectChip
        testID={`bk-start-${minute}`}
        label={clockOfMinute(minute % 1_440, locale)}
        selected={minute === chosen}
        onPress={() => props.onChoose(minute, isOutside)}
      />
    </View>
  );
  return (
    <FormPart label={props.label}>
      {starts.length === 0 ? (
        <MutedText style={styles.none}>{t('booking.create.noHour')}</MutedText>
      ) : (
        <View style={styles.hours}>
          {shown.map((minute) => hour(minute, false))}
          {!isAll && starts.length > SHOWN && (
            <View style={styles.all}>
              <SelectChip
                testID="bk-start-all"
                label={t('booking.create.allHours', { n: starts.length })}
                selected={false}
                onPress={() => showAll(true)}
              />
            </View>
          )}
        </View>
      )}
      {outside.length > 0 && (
        <SelectChip
          testID="bk-start-outside"
          label={t('booking.create.outsideHours')}
          selected={showsOutside}
          onPress={() => showOutside(!showsOutside)}
        />
      )}
      {showsOutside && <View style={styles.hours}>{outside.map((minute) => hour(minute, true))}</View>}
      {taken.length > 0 && (
        <MutedText style={styles.taken}>
          {taken
            .map(({ staffName, contact, fromMs, untilMs }) =>
              t('booking.create.takenBy', {
                staff: staffName,
                name: contact,
                from: wall(fromMs),
                to: wall(untilMs),
              }),
            )
            .join(' · ')}
        </MutedText>
      )}
    </FormPart>
  );
}

const styles = StyleSheet.create({
  none: { fontSize: 14, lineHeight: 20 },
  hours: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  hour: { width: '25%', minWidth: 76, padding: 4 },
  all: { flexGrow: 1, padding: 4 },
  taken: { fontSize: 13, lineHeight: 18 },
});
