import { isBelowMinimumVersion } from '@meradin/domain/device/versions';
import { type ReactNode, useCallback, useEffect, useState } from 'react';
import { Platform } from 'react-native';
import { lifecycle } from '../../platform/lifecycle';
import { APP_VERSION } from './appVersion';
import { fetchAuthPolicyOrNull } from './authPolicy';
import { ForceUpdateScreen } from './ForceUpdateScreen';
import { restHeldNow, subscribeRest } from './restPoints';
import { noteRecommendedVersion } from './updateAvailable';
import { versionGateApplies } from './versions';

/** For so long after the start nobody is in the middle of a sale yet. */
const START_MS = 10_000;

/**
 * Takes the place of the screens while this version is too old, but never during work: at the start, or when the till
 * comes to rest. What sends and prints stands beside it and goes on.
 */
export function VersionGate({ children }: { children: ReactNode }) {
  const [minimum, setMinimum] = useState('');
  const [blocked, setBlocked] = useState(false);
  const [openedAt] = useState(Date.now);

  const look = useCallback(async () => {
    // A browser gets its program from the server, not from a store.
    const policy = versionGateApplies(Platform.OS) && (await fetchAuthPolicyOrNull());
    if (!policy) return;
    noteRecommendedVersion(APP_VERSION, policy.recommendedCashierVersion);
    const tooOld = isBelowMinimumVersion(APP_VERSION, policy.minCashierVersion);
    setMinimum(tooOld ? policy.minCashierVersion : '');
    setBlocked((now) => tooOld && (now || Date.now() - openedAt < START_MS || restHeldNow()));
  }, [openedAt]);

  useEffect(() => {
    void look();
    return lifecycle.onForeground(() => void look());
  }, [look]);

  useEffect(() => {
    if (minimum && !blocked) return subscribeRest(() => restHeldNow() && setBlocked(true));
  }, [minimum, blocked]);

  return blocked ? <ForceUpdateScreen minVersion={minimum} onRetry={look} /> : children;
}
