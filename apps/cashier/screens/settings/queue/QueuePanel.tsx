import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { patchOutlet } from '../../../api/outlet/outlets';
import { workerNoun, workerTermsOf } from '../../../api/outlet/typeSetups';
import { useOutletAsSet } from '../../../api/outlet/useTillOutlet';
import { refreshServiceQueueCache, saveFirstNumber } from '../../../api/service/serviceQueue';
import { useCurrentLang, useT } from '../../../i18n/I18nProvider';
import { langToLocale } from '../../../i18n/lang';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { I } from '../../../kit/icons/I';
import { PadEntrySheet } from '../../../kit/pad/PadEntrySheet';
import { ChoiceCard } from '../../../kit/settings/ChoiceCard';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { trackSave } from '../../../kit/settings/saveStatus';
import { useSettingsLocked } from '../../../kit/settings/settingsLock';
import { ServerSettings } from '../../../session/permissions/ServerSettings';
import { queueNumber, useFirstNumber } from './FirstNumber';

const MOST = 9000;
const TIMINGS = ['pay_first', 'pay_after', ''] as const;

export function QueuePanel() {
  const outlet = useOutletAsSet();
  return outlet ? (
    <ServerSettings needs="settings.outlet.manage">
      <OutletQueue outlet={outlet} />
    </ServerSettings>
  ) : null;
}

const numbersFrom = (first: number) => [first, first + 1, first + 2].map(queueNumber).join(', ');

/** With which number a day begins, and when those who wait pay. */
function OutletQueue({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const isLocked = useSettingsLocked();
  const worker = workerNoun(workerTermsOf(outlet), langToLocale(useCurrentLang()));
  const first = useFirstNumber(outlet.id);
  const [isTyping, setTyping] = useState(false);

  async function save(text: string) {
    setTyping(false);
    // The save status tells whether it worked; the number shown is the outlet's own.
    await trackSave(saveFirstNumber(outlet.id, Number(text))).catch(() => undefined);
    await refreshServiceQueueCache(outlet.id);
  }

  return (
    <View style={styles.cards}>
      <SettingsCard icon={I.ListOrdered} title={t('queueSettings.title')} desc={t('queueSettings.desc')}>
        <SettingsRow
          label={t('queueSettings.first')}
          desc={first === undefined ? undefined : t('queueSettings.exampleTpl', { list: numbersFrom(first) })}
          last
          controlEnd
        >
          <GhostButton
            disabled={isLocked || first === undefined}
            accessibilityLabel={`${t('queueSettings.first')} ${first ?? ''}`}
            onPress={() => setTyping(true)}
          >
            {first === undefined ? '…' : queueNumber(first)}
          </GhostButton>
        </SettingsRow>
      </SettingsCard>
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
                trackSave(patchOutlet(outlet.id, { service_pay_timing: timing })).catch(() => undefined);
              }}
            />
          ))}
        </View>
      </SettingsCard>
      <PadEntrySheet
        open={isTyping}
        mode="count"
        max={MOST}
        title={t('queueSettings.first')}
        subtitle={outlet.name}
        initial={String(first ?? 1)}
        replaceOnType
        liveLine={(text) =>
          Number(text) >= 1
            ? t('queueSettings.exampleTpl', { list: numbersFrom(Number(text)) })
            : t('queueSettings.least')
        }
        primaryLabel={t('common.save')}
        onClose={() => setTyping(false)}
        onSubmit={(text) => Number(text) >= 1 && void save(text)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ cards: { gap: 16 }, choices: { gap: 8, paddingVertical: 16 } });
