/*
 * Lets the first queue number of a day be typed on a pad, and shows below it the card for when
 * customers pay. The content waits for an outlet and sits inside the settings wrapper that asks
 * for the right to manage it. The number shown comes from the cache; a submitted one is saved
 * first, and the refresh after it brings the new number to the screen.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOutletAsSet } from '../../../api/outlet/useTillOutlet';
import { refreshServiceQueueCache, saveFirstNumber } from '../../../api/service/serviceQueue';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { I } from '../../../kit/icons/I';
import { PadEntrySheet } from '../../../kit/pad/PadEntrySheet';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { trackSave } from '../../../kit/settings/saveStatus';
import { useSettingsLocked } from '../../../kit/settings/settingsLock';
import { ServerSettings } from '../../../session/permissions/ServerSettings';
import { queueNumber, useFirstNumber } from './FirstNumber';
import { PayTimingCard } from './PayTimingCard';

/**
 * Limits what the pad takes, not the example: typing 9000 lists numbers up to 9002.
 */
const MOST = 9000;

export function QueuePanel() {
  const outlet = useOutletAsSet();
  return outlet ? (
    <ServerSettings needs="settings.outlet.manage">
      <OutletQueue outlet={outlet} />
    </ServerSettings>
  ) : null;
}

/**
 * Shows how a day would run on, in the form that customers read: 8 gives 08, 09, 10.
 */
const numbersFrom = (first: number) => [first, first + 1, first + 2].map(queueNumber).join(', ');

/** With which number a day begins, and when those who wait pay. */
function OutletQueue({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const isLocked = useSettingsLocked();
  // While this is undefined the button is disabled and shows an ellipsis, so the pad can't be
  // opened from a number that isn't known yet.
  const first = useFirstNumber(outlet.id);
  const [isTyping, setTyping] = useState(false);

  // Expects a text that reads as 1 or more; onSubmit checks that before calling. The pad closes
  // first, without waiting for the server.
  async function save(text: string) {
    setTyping(false);
    // The save status tells whether it worked; the number shown is the outlet's own.
    await trackSave(saveFirstNumber(outlet.id, Number(text))).catch(() => undefined);
    // Runs after a failed save too, since the catch has settled it by then.
    await refreshServiceQueueCache(outlet.id);
  }

  // The pad hands over text. An empty one reads as 0, so the live line names the least number
  // instead of an example, and submitting does nothing: isTyping stays true and the pad remains
  // open.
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
      <PayTimingCard outlet={outlet} />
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

const styles = StyleSheet.create({ cards: { gap: 16 } });
