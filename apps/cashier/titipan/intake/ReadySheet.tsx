/*
 * Lets somebody pick a day and a full hour within the next two weeks, and hands the moment out as
 * an ISO string in UTC. Times are first shifted by the outlet's offset, so that plain division and
 * formatting in UTC give the time on its wall; pickedIso shifts back at the end. The sheet keeps
 * only the days from today and the tapped hour, and works out the rest on each render.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { fmtWall } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';

const READY_DAYS = 14;
const HOURS = Array.from({ length: 24 }, (_, at) => at);
/**
 * 7 to 21, as slice leaves out its end.
 */
const DAYTIME = HOURS.slice(7, 22);
const [MINUTE_MS, HOUR_MS, DAY_MS] = [60_000, 3_600_000, 86_400_000];

/** A full hour of the day so many days from today, by the clock on the outlet's wall. */
export function pickedIso(day: number, hour: number, now: number, offsetMin: number): string {
  // With an offset of 420 and now at 20:00 UTC, the wall already shows 03:00 of the next day, so
  // that day is today. Day 1 at hour 9 is then 02:00 UTC on the day after it.
  const today = Math.floor((now + offsetMin * MINUTE_MS) / DAY_MS) * DAY_MS;
  return new Date(today + day * DAY_MS + hour * HOUR_MS - offsetMin * MINUTE_MS).toISOString();
}

/** When the customer may come back. */
export function ReadySheet(props: {
  readyAt: string;
  now: number;
  offsetMin: number;
  locale: string;
  onPick: (iso: string) => void;
  onClose: () => void;
}) {
  const t = useT();
  const { now, offsetMin, locale, onPick, onClose } = props;
  const wall = (ms: number) => ms + offsetMin * MINUTE_MS;
  const ready = wall(Date.parse(props.readyAt));
  const promisedHour = Math.floor((ready % DAY_MS) / HOUR_MS);
  // Only a shop that is open at night promises one of its hours.
  const hours = DAYTIME.includes(promisedHour) ? DAYTIME : HOURS;
  // Nobody can come back for it before now.
  const next = Math.max(hours[0]!, Math.floor((wall(now) % DAY_MS) / HOUR_MS) + 1);
  // At 21:30 `next` is 22, past the last daytime hour, so today can't be picked any more. With all
  // 24 hours that happens from 23:00.
  const isTodayOver = next > hours.at(-1)!;
  const [day, setDay] = useState(() => {
    // Counts midnights on the wall, not spans of 24 hours: from 23:00 today to 08:00 tomorrow is
    // 1.
    const promised = Math.floor(ready / DAY_MS) - Math.floor(wall(now) / DAY_MS);
    // A promise that has passed falls back to the first day still open, and one too far off to the
    // last chip, 13.
    return Math.min(READY_DAYS - 1, Math.max(isTodayOver ? 1 : 0, promised));
  });
  const [chosen, setHour] = useState(promisedHour);
  const isPast = (at: number) => day === 0 && at < next;
  // The tapped hour is kept and only the shown one moves up: at 14:20 with 9 chosen, today gives
  // 15, and tomorrow gives 9 again.
  const hour = isPast(chosen) ? next : chosen;
  const dayName = (at: number) => {
    if (at === 0) return t('titipanBoard.today');
    if (at === 1) return t('titipanBoard.tomorrow');
    const shown = { weekday: 'short', day: 'numeric', month: 'short', timeZone: 'UTC' } as const;
    // wall(now) has its offset already; formatting in any zone but UTC would shift it a second
    // time.
    return new Intl.DateTimeFormat(locale, shown).format(new Date(wall(now) + at * DAY_MS));
  };
  const clock = (at: number) => fmtWall(at * HOUR_MS, 0, locale);
  return (
    <ButtonSheet
      onClose={onClose}
      icon={I.Calendar}
      title={t('titipanForm.ready')}
      width={620}
      label={t('titipanForm.readyPick', { when: `${dayName(day)}, ${clock(hour)}` })}
      onPress={() => {
        onPick(pickedIso(day, hour, now, offsetMin));
        onClose();
      }}
    >
      <FormPart label={t('titipanForm.readyDay')}>
        <View style={styles.chips}>
          {Array.from({ length: READY_DAYS }, (_, at) => (
            <SelectChip
              // biome-ignore lint/suspicious/noArrayIndexKey: a day is its place.
              key={at}
              label={dayName(at)}
              selected={at === day}
              disabled={at === 0 && isTodayOver}
              onPress={() => setDay(at)}
            />
          ))}
        </View>
      </FormPart>
      <FormPart label={t('titipanForm.readyHour')}>
        <View style={styles.chips}>
          {hours.map((at) => (
            <SelectChip
              key={at}
              label={clock(at)}
              selected={at === hour}
              disabled={isPast(at)}
              onPress={() => setHour(at)}
            />
          ))}
        </View>
      </FormPart>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
