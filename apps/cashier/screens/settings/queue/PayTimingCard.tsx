/*
 * Offers the pay timings as a group of radio cards and saves the pressed one to the outlet
 * straight away. It keeps no choice of its own: the selected card is worked out from the outlet in
 * the props.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { StyleSheet, View } from 'react-native';
import { patchOutlet } from '../../../api/outlet/outlets';
import { workerNoun, workerTermsOf } from '../../../api/outlet/typeSetups';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { ChoiceCard } from '../../../kit/settings/ChoiceCard';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { trackSave } from '../../../kit/settings/saveStatus';
import { useSettingsLocked } from '../../../kit/settings/settingsLock';

/**
 * The cards stand in this order, and the value of a card is saved as it is.
 */
const TIMINGS = ['pay_first', 'pay_after', ''] as const;

/** When customers pay: whoever serves them is busy for as long after it, or free. */
export function PayTimingCard({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const isLocked = useSettingsLocked();
  const worker = workerNoun(workerTermsOf(outlet), useLocale());
  return (
    <SettingsCard title={t('queueSettings.pay')}>
      <View role="radiogroup" style={styles.choices}>
        {TIMINGS.map((timing) => (
          <ChoiceCard
            key={timing}
            title={t(`queueSettings.pay.${timing || 'unset'}`)}
            desc={t(`queueSettings.pay.${timing || 'unset'}.desc`, { worker })}
            selected={(outlet.service_pay_timing ?? '') === timing}
            disabled={isLocked}
            onPress={() => {
              // The save status reports a failure, so the catch only keeps the rejection from
              // going unhandled. The mark doesn't move on the press itself but when the outlet
              // carries the new timing.
              trackSave(patchOutlet(outlet.id, { service_pay_timing: timing })).catch(() => undefined);
            }}
          />
        ))}
      </View>
    </SettingsCard>
  );
}

const styles = StyleSheet.create({ choices: { gap: 8, paddingVertical: 16 } });
