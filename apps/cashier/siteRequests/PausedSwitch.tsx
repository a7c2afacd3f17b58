/*
 * Lets staff with the right to manage the outlet pause its page, and shows whether it is paused
 * now. The state is read from the server at the poll interval, so a change made elsewhere shows up
 * here as well. A tap sends the opposite state, and only once that has gone through does the
 * switch turn and the request list reload.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { changeSiteSettings, fetchSiteSettings } from '../api/guests/siteRequests';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { useT } from '../i18n/I18nProvider';
import { SwitchControl } from '../kit/controls/SwitchControl';
import { useAttempt } from '../kit/load/useAttempt';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { useCan } from '../session/permissions/useCan';
import { refreshSiteRequests, SITE_REQUESTS_POLL_MS } from './siteRequestStore';

const SIZE = { width: 46, height: 26, inset: 3 };

/** Stops the outlet's page from taking orders, when the kitchen can't keep up. */
export function PausedSwitch() {
  const mayChange = useCan('settings.outlet.manage');
  const outletId = useTillPairing()?.outletId;
  // `Switch` is a component of its own so that no polling starts without the right or without a
  // paired outlet.
  return mayChange && outletId ? <Switch outletId={outletId} /> : null;
}

function Switch({ outletId }: { outletId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const isNarrow = useWindowDimensions().width < 600;
  // Null until the first answer; until then nothing is drawn, rather than a guess.
  const [isPaused, setPaused] = useState<boolean | null>(null);
  const { busy, attempt } = useAttempt({ inToast: { tone: 'warn', wrap: true } });

  useEffect(() => {
    // No polling during a change. The cleanup also discards an answer still on its way, which
    // could otherwise turn the switch back. Afterwards the effect starts again with a fresh look.
    if (busy) return;
    let isHere = true;
    const look = () =>
      fetchSiteSettings(outletId)
        .then(({ settings }) => isHere && setPaused(settings.paused))
        .catch(() => undefined);
    void look();
    const timer = setInterval(look, SITE_REQUESTS_POLL_MS);
    return () => {
      isHere = false;
      clearInterval(timer);
    };
  }, [outletId, busy]);

  if (isPaused === null) return null;
  const change = () =>
    attempt(async () => {
      await changeSiteSettings(outletId, { paused: !isPaused, only_today: true });
      // `isPaused` is still the value from before the tap throughout this function, which is why
      // the toast below picks its text the other way round.
      setPaused(!isPaused);
      void refreshSiteRequests(outletId);
      toast.show(t(isPaused ? 'siteRequests.pausedOff' : 'siteRequests.pausedOn'), { tone: 'success' });
    });
  return (
    <View style={isNarrow ? styles.stacked : styles.row}>
      <Text
        numberOfLines={2}
        style={[styles.label, { color: isPaused ? theme.tonesRose.fg : theme.textSub }]}
      >
        {t('siteRequests.paused')}
      </Text>
      <SwitchControl
        alarm
        on={isPaused}
        size={SIZE}
        disabled={busy}
        onToggle={() => void change()}
        accessibilityLabel={t('siteRequests.paused')}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 44 },
  stacked: { alignItems: 'flex-end', justifyContent: 'center', gap: 2 },
  label: { fontSize: 13, lineHeight: 17, fontWeight: '600' },
});
