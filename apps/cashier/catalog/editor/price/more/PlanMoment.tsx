/*
 * Lets a day and a time be picked, and says in a hint when the two together are not to come any
 * more. It keeps nothing itself: each control reports its own part through onChange, and the
 * parent hands the new values back. The day number, the time text and the outlet's offset become
 * one instant through planInstant, which the sheet also uses for what it sends.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { clockNow } from '../../../../api/http/serverClock';
import { useLocale } from '../../../../i18n/I18nProvider';
import { SelectChip } from '../../../../kit/controls/SelectChip';
import { FormPart } from '../../../../kit/form/FormPart';
import { PadAmountTile } from '../../../../kit/pad/PadAmountTile';
import { useEditorText } from '../../useEditorText';
import { isLater, outletDay, planInstant } from './planTime';
import { usePlanOffset } from './usePlanOffset';

/**
 * Counted from today, so 0 is today and 61 the last day on offer.
 */
const DAYS = Array.from({ length: 62 }, (_, day) => day);

/** From when on something holds, by the outlet's clock. */
export function PlanMoment(props: {
  /** From today on. */
  day: number;
  time: string;
  busy: boolean;
  /**
   * Gets only the part that changed, to be laid over the rest of the form.
   */
  onChange: (part: { day?: number; time?: string }) => void;
}) {
  const { day: chosen, time, busy, onChange } = props;
  const t = useEditorText();
  const locale = useLocale();
  const offset = usePlanOffset();
  // Fixed to UTC, so that the zone of the device can't move the day that outletDay gives.
  const dayName = new Intl.DateTimeFormat(locale, {
    weekday: 'short',
    day: 'numeric',
    month: 'short',
    timeZone: 'UTC',
  } as Intl.DateTimeFormatOptions);
  // Worked out on each render from the server's clock, not the device's. With an offset of 420
  // minutes, 18:30 UTC is already 01:30 of the next day at the outlet, and day 0 means that next
  // day.
  const isToCome = isLater(planInstant(clockNow(), offset, chosen, time));
  return (
    <>
      <FormPart label={t('plannedPrice.day')}>
        <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.days}>
          {DAYS.map((day) => (
            <SelectChip
              key={day}
              label={
                day < 2
                  ? t(day === 0 ? 'plannedPrice.today' : 'plannedPrice.tomorrow')
                  : dayName.format(outletDay(clockNow(), offset, day))
              }
              selected={chosen === day}
              onPress={() => onChange({ day })}
            />
          ))}
        </ScrollView>
      </FormPart>
      <FormPart label={t('plannedPrice.time')} hint={isToCome ? undefined : t('plannedPrice.past')}>
        <PadAmountTile
          mode="time"
          clockLocale={locale}
          title={t('plannedPrice.time')}
          value={time}
          onChange={(text) => onChange({ time: text })}
          disabled={busy}
        />
      </FormPart>
    </>
  );
}

const styles = StyleSheet.create({ days: { gap: 8 } });
