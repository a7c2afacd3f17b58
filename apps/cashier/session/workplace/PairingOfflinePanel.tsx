/*
 * Tells why the device has no outlet and keeps trying to get it one. One effect probes the server
 * at intervals, which feeds the online status; another watches that status and calls `onRetry`
 * when it turns from offline to online. The button does the same by hand, and signing out is the
 * other way on.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { probeNow, useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { tickSetInterval } from '../../platform/tickSource';
import { pairingFailureCopy } from '../../shell/notices/pairingFailureCopy';

/**
 * A returning server is noticed after about eight seconds at the latest, plus the time the probe
 * itself takes.
 */
const PROBE_MS = 8_000;

/** The device has no outlet yet, and says why. Goes on by itself once the server is back. */
export function PairingOfflinePanel(props: {
  reason: string | null;
  onRetry: () => void;
  onSignOut: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const status = useOnlineStatus();
  const [checking, setChecking] = useState(false);
  // Lets the effect below call the newest `onRetry` without depending on it. A caller that passes
  // a new function on each render would otherwise make the effect run again each time.
  const retry = useEffectEvent(props.onRetry);
  const before = useRef(status);
  useEffect(() => {
    // Only the step from offline to online counts. A panel that mounts while online compares
    // 'online' with itself and doesn't retry, so a refusal by a reachable server can't set off a
    // loop.
    if (before.current === 'offline' && status === 'online') retry();
    before.current = status;
  }, [status]);
  useEffect(() => {
    // The first probe goes out at once, as the interval waits its full time before the first tick.
    // The returned `end` stops it when the panel goes away.
    void probeNow();
    return tickSetInterval(() => void probeNow(), PROBE_MS).end;
  }, []);

  const { title, body, code } = pairingFailureCopy(props.reason);
  // However often it tries: this session may not bring the device back.
  const needsSignIn = props.reason === 'device_revoked';
  // The pill speaks of the connection alone, and the text below of the reason: the device can be
  // online and still have no outlet. Any status but 'online' is shown in gold as offline.
  const isOnline = status === 'online';
  const tone = isOnline ? theme.tonesGreen : theme.tonesGold;
  return (
    <View style={[styles.screen, { backgroundColor: theme.frameBg }]}>
      <View style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
        <View style={[styles.pill, { backgroundColor: tone.bg }]}>
          <Text style={[styles.pillText, { color: tone.fg }]}>
            {t(isOnline ? 'common.online' : 'common.offline')}
          </Text>
        </View>
        <Text role="heading" style={styles.title}>
          {t(title)}
        </Text>
        <SubText style={styles.body}>{t(body, code ? { code } : undefined)}</SubText>
        {needsSignIn ? (
          <PrimaryCta label={t('login.rosterUnavailable.relogin')} onPress={props.onSignOut} />
        ) : (
          <>
            <PrimaryCta
              label={t(checking ? 'pairing.offlineRequired.checking' : 'pairing.offlineRequired.cta')}
              busy={checking}
              onPress={() => {
                setChecking(true);
                // Retries once the probe has finished, whatever it found.
                void probeNow().then(props.onRetry);
              }}
            />
            <MutedText style={styles.small}>{t('pairing.offlineRequired.auto')}</MutedText>
            <GhostButton onPress={props.onSignOut}>{t('pairing.signOut')}</GhostButton>
          </>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, padding: 16, alignItems: 'center', justifyContent: 'center' },
  card: { width: '100%', maxWidth: 420, borderRadius: 24, padding: 24, gap: 12 },
  pill: { alignSelf: 'flex-start', borderRadius: 13, paddingHorizontal: 10, paddingVertical: 4 },
  pillText: { fontSize: 12.5, lineHeight: 18, fontWeight: '700' },
  title: { fontFamily: 'PlusJakartaSans_800ExtraBold', fontSize: 24, lineHeight: 32 },
  body: { fontSize: 15, lineHeight: 22, marginBottom: 8 },
  small: { fontSize: 13, lineHeight: 18, textAlign: 'center' },
});
