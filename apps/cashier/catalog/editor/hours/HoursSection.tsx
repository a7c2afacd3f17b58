/*
 * Lets the user choose the two-hour blocks of the week in which the open item is sold, and saves
 * them. Ticks go into a draft that HoursSection and useSaveHours both read under the key 'hours',
 * while the stored hours come from useSellingTimes. No draft means nothing was changed; a draft
 * whose schedule is null means the item is to be sold at all hours. Once a save is accepted or
 * queued the draft is dropped, and the section shows the stored hours again.
 */
import { StyleSheet, View } from 'react-native';
import { setAvailabilitySchedule } from '../../../api/catalog/itemAvailability';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { I } from '../../../kit/icons/I';
import { useAttempt } from '../../../kit/load/useAttempt';
import { Press } from '../../../kit/Press';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useEverywhere } from '../../../shell/useEverywhere';
import { useTyped } from '../editorStore';
import { useOpenItem } from '../useDraft';
import { useSellingTimes, useTimesWrite } from './useSellingTimes';
import { allHours, BLOCKS, hasHours, turnOver, type WeekHours } from './weekHours';

/** What was changed and not saved yet. */
const useHoursDraft = () => useTyped<{ schedule: WeekHours | null }>('hours');

/** 5 January 1970 was a Monday. */
const MONDAY_MS = 4 * 86_400_000;
const twoDigits = (hour: number) => String(hour).padStart(2, '0');

/** The hours of the week in which the item is sold. */
export function HoursSection() {
  const t = useT();
  const stored = useSellingTimes().schedule;
  const everywhere = useEverywhere();
  const [draft, setDraft] = useHoursDraft();
  // The draft itself is tested, not its schedule. A draft of null is a real choice, and falling
  // back on the stored hours for it would make the switch jump back on.
  const schedule = draft ? draft.schedule : stored;
  // A change that leads back to the stored hours removes the draft, so ticking a block on and off
  // again leaves nothing to save. The two are compared as text because turnOver returns new arrays
  // each time.
  const change = (next: WeekHours | null) =>
    setDraft(JSON.stringify(next) === JSON.stringify(stored) ? undefined : { schedule: next });
  // Switching on takes up the stored hours, or all 56 blocks if there are none. Switching off
  // drafts null, which differs from a week with every block off: that one can't be saved.
  return (
    <View>
      <ToggleRow
        label={t('avail.schedule.title')}
        desc={everywhere(t(schedule ? 'avail.schedule.hint' : 'avail.schedule.always'))}
        value={schedule !== null}
        onChange={(on) => change(on ? (stored ?? allHours) : null)}
        last
      />
      {schedule && <ScheduleGrid grid={schedule} onChange={change} />}
    </View>
  );
}

/** A day's name or an hour turns over all that belongs to it. */
function ScheduleGrid({ grid, onChange }: { grid: WeekHours; onChange: (week: WeekHours) => void }) {
  const theme = useThemeOnly();
  const locale = useLocale();
  // Only the weekday of the date is used: day 0 is 5 January, a Monday, and day 6 is 11 January, a
  // Sunday. The format is fixed to UTC, since a device west of it would otherwise name the day
  // before.
  const dayName = (day: number, weekday: 'short' | 'long') =>
    new Intl.DateTimeFormat(locale, { weekday, timeZone: 'UTC' }).format(MONDAY_MS + day * 86_400_000);
  // An hour in the head row stands for a column of seven blocks, a day's name for a row of eight,
  // and a cell for itself; all go through turnOver. With seven of Monday's eight blocks on, a
  // press on its name fills the eighth, and the next press clears the row.
  return (
    <View style={styles.grid}>
      <View style={styles.row}>
        <View style={styles.day} />
        {BLOCKS.map((hour, block) => (
          <Press
            key={hour}
            label={`${twoDigits(hour)}.00–${twoDigits(hour + 2)}.00`}
            onPress={() => onChange(turnOver(grid, (_, at) => at === block))}
            style={styles.hour}
          >
            <SubText style={styles.hourText}>{twoDigits(hour)}</SubText>
          </Press>
        ))}
      </View>
      {grid.map((blocks, day) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the days of a week stay where they are
        <View key={day} style={styles.row}>
          <Press
            label={dayName(day, 'long')}
            onPress={() => onChange(turnOver(grid, (at) => at === day))}
            style={styles.day}
          >
            <Text style={styles.dayText}>{dayName(day, 'short')}</Text>
          </Press>
          {blocks.map((on, block) => (
            <Press
              key={BLOCKS[block]}
              role="checkbox"
              checked={on}
              label={`${dayName(day, 'long')} ${twoDigits(BLOCKS[block]!)}.00`}
              onPress={() => onChange(turnOver(grid, (at, where) => at === day && where === block))}
              style={[styles.cell, { backgroundColor: on ? theme.tonesGreen.bg : theme.chip }]}
            >
              {on && <I.Check size={16} strokeWidth={2.6} color={theme.tonesGreen.fg} />}
            </Press>
          ))}
        </View>
      ))}
    </View>
  );
}

/** Saves the hours that were changed, if any can be saved. Without a connection they wait in the queue. */
export function useSaveHours() {
  // The foot's button is one user of this; save can also be called without checking first, as it
  // does nothing when there is nothing it can save.
  const { item } = useOpenItem();
  const [draft, setDraft] = useHoursDraft();
  const write = useTimesWrite();
  // Only a week without a single block counts as empty. A null schedule doesn't, so going back to
  // all hours can be saved.
  const isEmpty = draft?.schedule ? !hasHours(draft.schedule) : false;
  const save = async () => {
    if (!item || !draft || isEmpty) return;
    // Each day is copied because WeekHours is read-only. Null stays null and lifts the limit on
    // hours.
    const schedule = draft.schedule?.map((day) => [...day]) ?? null;
    // write also answers true for a change that went into the queue, and useSellingTimes then
    // takes the hours from there. After a refusal the draft stays, so the ticks aren't lost and
    // can be sent again.
    if (await write(() => setAvailabilitySchedule(item.id, schedule), 'avail.schedule.saved')) {
      setDraft(undefined);
    }
  };
  return { save, isEmpty, isChanged: draft !== undefined };
}

/**
 * The button is off both when nothing was changed and when no block is left; in the second case
 * its label says so.
 */
export function HoursFoot() {
  const t = useT();
  const theme = useThemeOnly();
  const { save, isEmpty, isChanged } = useSaveHours();
  const { busy, attempt } = useAttempt();
  return (
    <View style={[styles.foot, { borderColor: theme.rowRule }]}>
      <PrimaryCta
        label={t(isEmpty ? 'avail.schedule.none' : 'avail.schedule.save')}
        busy={busy}
        disabled={!isChanged || isEmpty}
        onPress={() => void attempt(save)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { gap: 4, marginTop: 4 },
  row: { flexDirection: 'row', gap: 4 },
  day: { width: 44, height: 44, justifyContent: 'center' },
  dayText: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  hour: { flex: 1, height: 44, alignItems: 'center', justifyContent: 'flex-end', paddingBottom: 6 },
  hourText: { fontSize: 13, lineHeight: 16, fontWeight: '600', fontVariant: ['tabular-nums'] },
  cell: { flex: 1, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 10 },
  foot: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 16, borderTopWidth: 1 },
});
