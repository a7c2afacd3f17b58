/*
 * Lets the outlet pick the sound of the alarm and try it out at the till, where somebody answers
 * whether it was heard. The chosen sound isn't held here: it comes in as a prop and leaves through
 * onSound. The trial runs in useAlarmTest, whose state decides what the second row shows: a start
 * button, or the two answers while it is 'ringing'. Rows passed as children end up at the foot of
 * the same card.
 */
import { RENTAL_ALARM_SOUNDS } from '@meradin/domain/rental/clock/choices';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { dataTime } from '../../../kit/format/days';
import { Note } from '../../../kit/settings/Note';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { alarmSoundFrom } from '../../alarm/alarmSound';
import { useAlarmTest } from '../../alarm/useAlarmTest';

/** How the till rings when time is up, and whether anybody hears it. */
export function AlarmCard(props: { sound: unknown; onSound: (sound: string) => void; children?: ReactNode }) {
  const t = useT();
  const locale = useLocale();
  // The answers end the ringing through stop, with true for heard and false for not heard. 'quiet'
  // and 'failed' bring back the start button and add a note; isAllowed has a note of its own,
  // which can stand beside either.
  const { state, isAllowed, testedAt, start, stop } = useAlarmTest();
  // Without a testedAt the row says that no test was done yet. While it rings, the question takes
  // the place of this text.
  const tested = testedAt
    ? t('rental.alarmTest.testedAt', { at: dataTime(testedAt, locale) })
    : t('rental.alarmTest.never');
  return (
    <SettingsCard title={t('rental.outlet.alarm.title')} desc={t('rental.outlet.alarm.sub')}>
      <SettingsRow label={t('rental.outlet.sound.title')}>
        <Segmented
          value={alarmSoundFrom(props.sound) ?? 'alarm'}
          onChange={props.onSound}
          options={RENTAL_ALARM_SOUNDS.map((id) => ({ id, label: t(`rental.outlet.sound.${id}`) }))}
        />
      </SettingsRow>
      <SettingsRow
        label={t('rental.alarmTest.title')}
        desc={state === 'ringing' ? t('rental.alarmTest.ask') : tested}
        controlEnd
      >
        {state === 'ringing' ? (
          <View style={styles.answers}>
            <GhostButton onPress={() => stop(false)}>{t('rental.alarmTest.no')}</GhostButton>
            <GhostButton onPress={() => stop(true)}>{t('rental.alarmTest.yes')}</GhostButton>
          </View>
        ) : (
          <GhostButton onPress={() => void start(props.sound)}>{t('rental.alarmTest.start')}</GhostButton>
        )}
      </SettingsRow>
      {(state === 'quiet' || state === 'failed') && <Note tone="gold">{t(`rental.alarmTest.${state}`)}</Note>}
      {!isAllowed && <Note tone="gold">{t('rental.alarmTest.notAllowed')}</Note>}
      {props.children}
    </SettingsCard>
  );
}

const styles = StyleSheet.create({ answers: { flexDirection: 'row', gap: 8 } });
