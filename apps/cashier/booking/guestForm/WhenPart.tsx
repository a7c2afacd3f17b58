/*
 * Lets a day and a half hour be chosen and writes both to the draft through onChange. The chosen
 * day is worked out from the draft's time where there is one, and the day decides which half hours
 * exist; opening hours then narrow them to the usual ones, with the rest behind one more chip. For
 * a unit, hours at which others hold it are disabled, which takes in the cleaning time too.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { cleaningMinutesOf } from '../../api/rental/rentalConfig';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { SelectChip } from '../../kit/controls/SelectChip';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { FormPart } from '../../kit/form/FormPart';
import { fmtWall } from '../../kit/format/clock';
import { DEFAULT_HOLD_MIN, type GuestDraft, SHORTEST_HOLD_MIN } from '../desk';
import { holderAt } from '../guestLists';
import { dayOffsetMin, openingOn } from '../openingHours';
import { dayOfOutlet, daysAhead, dayText, halfHoursOf, onDay } from '../outletDays';
import { useOtherGuests } from './useOtherGuests';

const DAYS = [0, 1, 2, 3, 4, 5, 6];
const YEAR = 365;
/**
 * The last usual hour lies this long before closing: with a close at 22.00 it is 21.00.
 */
const LAST_GUESTS_MIN = 60;
/**
 * Minutes after midnight, 10.00 to 22.00, for outlets whose hours aren't known or never end.
 */
const USUAL = { open: 600, close: 1_320 };
/**
 * Counted in half hours, so nine hours from now.
 */
const NEXT_HOURS = 18;
const QUARTER_MS = 900_000;

export interface DraftPartProps {
  draft: GuestDraft;
  outletId: string;
  onChange: (next: Partial<GuestDraft>) => void;
}

/** The day and the half hour for which guests reserve. */
export function WhenPart({
  draft,
  outletId,
  strikesTaken = false,
  onChange,
}: DraftPartProps & {
  /** The place can't be changed for another: only its free hours can be chosen. */
  strikesTaken?: boolean;
}) {
  const t = useT();
  const locale = useLocale();
  const offset = outletUtcOffsetMin(outletId);
  // The half hours must not move under the finger.
  const [now] = useState(clockNow);
  const days = dayOffsetMin(outletId);
  // Of a form that has stood there for a night, "tomorrow" is today.
  const chosen = draft.at ? daysAhead(new Date(draft.at).toISOString(), now, days) : draft.day;
  // Starts with the calendar open when the day lies beyond the seven chips, as no chip could show
  // it then.
  const [hasMonth, setMonth] = useState(chosen >= DAYS.length);
  const [hasAllHours, setAllHours] = useState(false);
  const reservations = useOtherGuests(draft, outletId);
  // How long is the next question: an hour may still fit.
  const isTaken = (at: number, stay = draft.minutes ?? SHORTEST_HOLD_MIN) => {
    const { tableId, id: reservationId = null } = draft;
    // The unit must be free until it is clean again, so a stay of 60 minutes with 10 of cleaning
    // is checked as 70.
    const minutes = stay + cleaningMinutesOf(outletId);
    return (
      strikesTaken && tableId !== null && holderAt(tableId, { at, reservationId, minutes }, reservations)
    );
  };
  // An hour can be chosen as soon as the shortest stay fits. If the default of 120 minutes
  // doesn't, the length is set to 60 along with it: with others due at 20.00, choosing 19.00 sets
  // 60 minutes. A length that was already chosen is left alone.
  const pickTime = (at: number) => {
    const isShort = draft.minutes === undefined && isTaken(at, DEFAULT_HOLD_MIN);
    onChange({ at, ...(isShort && { minutes: SHORTEST_HOLD_MIN }) });
  };
  // A time that was chosen before is carried over to the new day in the same change; otherwise the
  // old time would go on deciding which day is lit. Null stays null.
  const pickDay = (day: number) => onChange({ day, at: draft.at && onDay(draft.at, day, now, days) });

  const hours = halfHoursOf(chosen, now, days);
  const date = dayText(chosen, now, days);
  const known = openingOn(outletId, date);
  const isAlwaysOpen = known !== null && known !== 'unknown' && known.close - known.open >= 1_440;
  // Who never closes is asked for the hours to come, or for those of the day.
  const opening = known === 'unknown' || isAlwaysOpen ? USUAL : known;
  // Parsing the date gives midnight in UTC; taking off the offset gives the outlet's own. With an
  // offset of 420 minutes that is 17.00 UTC on the day before.
  const midnight = Date.parse(date) - offset * 60_000;
  // A time at a quarter past belongs to the half hour before it: 19.15 marks 19.00.
  const isChosen = (at: number) => at === draft.at || at + QUARTER_MS === draft.at;
  // The chosen hour stays in the list even outside the opening hours, so that it can be seen and
  // is not lost when an old booking is opened.
  const usual = hours.filter((at, next) => {
    if (isAlwaysOpen && chosen === 0) return isChosen(at) || next < NEXT_HOURS;
    const minute = (at - midnight) / 60_000;
    const isOpen = opening && minute >= opening.open && minute <= opening.close - LAST_GUESTS_MIN;
    return isChosen(at) || isOpen;
  });
  /** Whoever comes at 19.15 finds it behind 19.00. */
  const withQuarter = (at: number) => (isChosen(at) ? [at, at + QUARTER_MS] : [at]);
  // When no usual hour is left, as on a closed day or late in the evening, all half hours are
  // shown instead of an empty row.
  const shown = hasAllHours || usual.length === 0 ? hours : usual;
  return (
    <>
      <FormPart label={t('reservasi.form.day')}>
        <ChipRow>
          {DAYS.map((day) => (
            <SelectChip
              key={day}
              label={dayOfOutlet(day, now, days, locale, t)}
              selected={!hasMonth && chosen === day}
              onPress={() => {
                // Day chips are lit only while the calendar is closed, so a tap on one has to
                // close it.
                setMonth(false);
                pickDay(day);
              }}
            />
          ))}
          <SelectChip
            label={t('reservasi.form.otherDay')}
            selected={hasMonth}
            onPress={() => setMonth(true)}
          />
        </ChipRow>
        {hasMonth && (
          <MonthGrid
            from={date}
            to={date}
            earliest={dayText(0, now, days)}
            today={dayText(YEAR, now, days)}
            onPick={(day) => pickDay((Date.parse(day) - Date.parse(dayText(0, now, days))) / 86_400_000)}
          />
        )}
      </FormPart>
      <FormPart label={t('reservasi.form.time')}>
        <View style={styles.chips}>
          {shown.flatMap(withQuarter).map((at) => (
            <SelectChip
              key={at}
              label={fmtWall(at, offset, locale)}
              selected={draft.at === at}
              disabled={Boolean(isTaken(at))}
              onPress={() => pickTime(at)}
              style={styles.hour}
            />
          ))}
          {shown.length < hours.length && (
            <SelectChip
              label={t('reservasi.form.otherTime')}
              selected={false}
              onPress={() => setAllHours(true)}
            />
          )}
        </View>
      </FormPart>
    </>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  hour: { width: 74, paddingHorizontal: 4 },
});
