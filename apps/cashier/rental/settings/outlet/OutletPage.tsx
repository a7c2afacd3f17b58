/*
 * Lays out the settings of a single outlet as cards, in two columns when there is room and in one
 * otherwise. Switches, choices and the footer text go straight to the draft store through set,
 * which is also what BookingCard, AlarmCard and BoardCard call. Opening hours, holidays and the
 * tax show a summary here and are edited in a sheet of their own. Those sheets write to the draft
 * themselves, except for the hours, which come back here and go through openAt.
 */
import type { RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../../api/http/serverClock';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { TextAreaField } from '../../../kit/form/TextAreaField';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { HoursSheet } from '../../setup/HoursSheet';
import { putOps } from '../draftStore';
import { taxText } from '../home/homeTexts';
import { AlarmCard } from './AlarmCard';
import { BoardCard } from './BoardCard';
import { BookingCard } from './BookingCard';
import { HolidaySheet } from './HolidaySheet';
import { dateText, upcomingHolidays } from './holidayDates';
import { hoursSummary } from './hoursSummary';
import { openAt, sheetHours } from './openingHours';
import { PajakHiburanSheet } from './PajakHiburanSheet';

/**
 * Given to the text area as its maximum length.
 */
const FOOTER_MAX = 200;
/**
 * Limits the summary on the card; HolidaySheet lists the later ones too.
 */
const SHOWN_HOLIDAYS = 3;

/** What belongs to the outlet and not to one kind of rental. */
export function OutletPage(props: { config: RentalConfig; outlet: RentalOutlet; wide: boolean }) {
  const t = useT();
  const locale = useLocale();
  const { config, outlet, wide } = props;
  // One value for the three sheets, so that two can't be open together. Null means none, and a
  // closed sheet is unmounted, so it starts afresh from config and outlet the next time.
  const [open, setOpen] = useState<'hours' | 'tax' | 'holidays' | null>(null);
  // A key that was never stored has a default, which the comparisons below decide. Those with !==
  // false, print_timeline and cfd_amounts, count as on when missing; those with === true, such as
  // phone_alarm and cfd_alarm, count as off.
  const { settings } = outlet;
  const close = () => setOpen(null);
  // Sends the complete settings with the patch laid over them, so the keys that a card doesn't
  // touch are still in the data. With { phone_alarm: true } stored, the patch { footer_text: 'Hi'
  // } sends both keys. It starts from the settings of this render, so values that belong together
  // should travel in one patch, as the hours and share of the cancel rule do.
  const set = (patch: Record<string, unknown>) =>
    putOps({
      op: 'outlet_settings.put',
      data: { outlet_id: outlet.id, settings: { ...settings, ...patch } },
    });
  // Has days only where the weekdays differ. The row then shows that longer text in place of the
  // value.
  const hours = hoursSummary(outlet, t, locale);
  // Decreed days that nobody has confirmed are left out, since the summary tells what holds and
  // not what could. The result is sorted by date, so the slice below takes the nearest ones.
  const holidays = upcomingHolidays(config, outlet, clockNow()).filter((each) => each.confirmed);
  // dateText gets no today here and so leaves out the year, even for a date in the next one. An
  // empty list joins to an empty text, which makes the row fall back to the words for no holidays.
  const names = holidays
    .slice(0, SHOWN_HOLIDAYS)
    .map(({ name, date }) => `${dateText(date, locale)} ${name}`);
  // The buttons share the same visible word, so the accessibility label adds what is being
  // changed. Otherwise a screen reader would read out three equal buttons.
  const change = (sheet: 'hours' | 'tax' | 'holidays', label: string) => (
    <GhostButton
      accessibilityLabel={`${t('rental.setup.what.change')} ${label}`}
      onPress={() => setOpen(sheet)}
    >
      {t('rental.setup.what.change')}
    </GhostButton>
  );
  return (
    <View style={[styles.parts, wide && styles.side]}>
      <View style={[styles.part, wide && styles.half]}>
        <SettingsCard title={t('rental.outlet.days.title')}>
          <SettingsRow label={t('rental.outlet.hours.title')} desc={hours.days ?? hours.value} controlEnd>
            {change('hours', t('rental.outlet.hours.title'))}
          </SettingsRow>
          <SettingsRow
            label={t('rental.outlet.holidays')}
            desc={names.join(' · ') || t('rental.outlet.holidays.none')}
            last
            controlEnd
          >
            {change('holidays', t('rental.outlet.holidays'))}
          </SettingsRow>
        </SettingsCard>
        <SettingsCard title={t('rental.home.outlet.pajak')} desc={t('rental.setup.tax.sub')}>
          <SettingsRow label={taxText(config, outlet.id, t)} last controlEnd>
            {change('tax', t('rental.home.outlet.pajak'))}
          </SettingsRow>
        </SettingsCard>
        <BookingCard settings={settings} onChange={set} />
        <SettingsCard title={t('rental.outlet.footer.title')} desc={t('rental.outlet.footer.sub')}>
          <View style={styles.footer}>
            <TextAreaField
              value={typeof settings['footer_text'] === 'string' ? settings['footer_text'] : ''}
              rows={2}
              maxLength={FOOTER_MAX}
              accessibilityLabel={t('rental.outlet.footer.title')}
              placeholder={t('rental.outlet.footer.placeholder')}
              onChangeText={(text) => set({ footer_text: text })}
            />
          </View>
          <ToggleRow
            last
            label={t('rental.outlet.timeline')}
            desc={t('rental.outlet.timeline.sub')}
            value={settings['print_timeline'] !== false}
            onChange={(print_timeline) => set({ print_timeline })}
          />
        </SettingsCard>
      </View>
      <View style={[styles.part, wide && styles.half]}>
        <AlarmCard sound={settings['alarm_sound']} onSound={(alarm_sound) => set({ alarm_sound })}>
          <ToggleRow
            label={t('rental.outlet.phoneAlarm')}
            desc={t('rental.outlet.phoneAlarm.sub')}
            value={settings['phone_alarm'] === true}
            onChange={(phone_alarm) => set({ phone_alarm })}
          />
          <ToggleRow
            last
            label={t('rental.outlet.voice')}
            desc={t('rental.outlet.voice.sub')}
            value={settings['voice_announce'] === true}
            onChange={(voice_announce) => set({ voice_announce })}
          />
        </AlarmCard>
        <BoardCard settings={settings} onChange={set} />
        <SettingsCard title={t('rental.outlet.cfd.title')}>
          <ToggleRow
            label={t('rental.outlet.cfd.amounts')}
            desc={t('rental.outlet.cfd.amounts.sub')}
            value={settings['cfd_amounts'] !== false}
            onChange={(cfd_amounts) => set({ cfd_amounts })}
          />
          <ToggleRow
            last
            label={t('rental.outlet.cfd.alarm')}
            desc={t('rental.outlet.cfd.alarm.sub')}
            value={settings['cfd_alarm'] === true}
            onChange={(cfd_alarm) => set({ cfd_alarm })}
          />
        </SettingsCard>
      </View>
      {open === 'hours' && (
        <HoursSheet
          hours={sheetHours(outlet)}
          onClose={close}
          onApply={({ mode, days }) => {
            // Round the clock is stored as an empty list, which sheetHours reads back as '24h'.
            // The days that the sheet hands over are dropped in that mode. openAt writes the hours
            // first and then the kelas whose prices have to follow them.
            openAt(config, outlet, mode === '24h' ? [] : days);
            close();
          }}
        />
      )}
      {open === 'holidays' && <HolidaySheet config={config} outlet={outlet} onClose={close} />}
      {open === 'tax' && <PajakHiburanSheet config={config} outlet={outlet} onClose={close} />}
    </View>
  );
}

/**
 * With a flexBasis of 0 and equal growth the two columns get the same width whatever they contain.
 * Aligning them at the start keeps the shorter one from being stretched to the height of the
 * other.
 */
const styles = StyleSheet.create({
  parts: { gap: 16 },
  side: { flexDirection: 'row', alignItems: 'flex-start' },
  part: { gap: 16 },
  half: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  footer: { paddingVertical: 16 },
});
