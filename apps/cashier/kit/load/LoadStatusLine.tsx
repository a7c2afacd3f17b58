import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dataTime } from '../format/days';
import { I } from '../icons/I';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import type { LoadState } from './loadState';
import { RetryLink } from './RetryLink';
import { BusyLine, useSlow } from './SlowLine';

export interface LoadStatusLineProps {
  testID: string;
  state: LoadState;
  /** Of the data shown, in milliseconds. */
  savedAt?: number | null;
  timeZone?: string;
  onRetry?: () => void;
  showUpdating?: boolean;
}

/** Says how fresh the data below it is; nothing when it is up to date. */
export function LoadStatusLine({ testID, state, showUpdating = true, ...props }: LoadStatusLineProps) {
  const theme = useThemeOnly();
  const t = useT();
  const locale = useLocale();
  if (state.kind !== 'data') return null;
  const { savedAt } = props;
  const time = savedAt ? dataTime(savedAt, locale, props.timeZone) : '';

  if (state.offline) {
    return (
      <View
        testID={`${testID}-offline`}
        role="status"
        style={[styles.badge, { backgroundColor: theme.tonesGold.bg }]}
      >
        <I.WifiOff size={15} color={theme.tonesGold.fg} strokeWidth={2} />
        <Text style={[styles.text, { color: theme.tonesGold.fg }]}>
          {time ? t('load.offlineTpl', { time }) : t('load.offlineSaved')}
        </Text>
      </View>
    );
  }
  if (state.refreshFailed) {
    return (
      <View testID={`${testID}-refresh-failed`} role="status" style={styles.line}>
        <Text style={[styles.text, { color: theme.tonesGold.fg }]}>
          {time ? t('load.refreshFailedTpl', { time }) : t('load.refreshFailed')}
        </Text>
        {props.onRetry && <RetryLink testID={`${testID}-retry`} onPress={props.onRetry} />}
      </View>
    );
  }
  return <Updating testID={testID} on={state.updating && showUpdating} />;
}

/** Lies over the data: whoever is about to tap something finds it where it was. */
function Updating({ testID, on }: { testID: string; on: boolean }) {
  const theme = useThemeOnly();
  const t = useT();
  // Mostly the answer is there sooner than anybody could read this.
  if (!useSlow(on, UPDATING_MS)) return null;
  return (
    <View style={styles.over}>
      <View
        style={[
          styles.badge,
          styles.middle,
          { backgroundColor: theme.modalSolid, boxShadow: theme.liftShadow },
        ]}
      >
        <BusyLine testID={`${testID}-updating`} text={t('load.updating')} />
      </View>
    </View>
  );
}

const UPDATING_MS = 700;

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 6,
    minHeight: 28,
    borderRadius: 14,
    paddingVertical: 4,
    paddingHorizontal: 10,
    marginBottom: 8,
  },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 4, marginBottom: 8 },
  over: { height: 0, zIndex: 1, pointerEvents: 'none' },
  middle: { alignSelf: 'center' },
  text: { flexShrink: 1, fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
