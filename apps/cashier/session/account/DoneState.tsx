/*
 * Shows whether a PIN change was saved or queued, then calls onEnd after a time that depends on
 * the result: 1.2 seconds for saved, 2.4 for queued.
 */
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { PinChange } from './changeOwnPin';

/** A queued change has more to read. */
const SHOWN_MS: Record<PinChange, number> = { saved: 1200, queued: 2400 };

/** Says how it went, and then lets the sheet close. */
export function DoneState({ done, onEnd }: { done: PinChange; onEnd: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const isSaved = done === 'saved';
  // A queued change gets neutral colours and a clock instead of the green tick, since it isn't in
  // force everywhere yet.
  const { bg, fg } = isSaved ? theme.tonesGreen : { bg: theme.chip, fg: theme.textSub };
  const Icon = isSaved ? I.Check : I.Clock;
  // Lets the timer call the newest onEnd without depending on it. Otherwise a parent passing a new
  // function on each render would restart the wait.
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    const timer = setTimeout(() => end(), SHOWN_MS[done]);
    // Closing the sheet early clears the timer, so onEnd isn't called a second time.
    return () => clearTimeout(timer);
  }, [done]);
  return (
    <View role="status" style={styles.done}>
      <View style={[styles.icon, { backgroundColor: bg }]}>
        <Icon size={30} color={fg} />
      </View>
      <Text style={styles.title}>{t(isSaved ? 'changePin.done' : 'changePin.doneQueued')}</Text>
      {!isSaved && <SubText style={styles.note}>{t('changePin.offlineNote')}</SubText>}
    </View>
  );
}

const styles = StyleSheet.create({
  done: { alignItems: 'center', gap: 8, paddingTop: 24, paddingBottom: 32 },
  icon: {
    width: 64,
    height: 64,
    marginBottom: 8,
    borderRadius: 32,
    alignItems: 'center',
    justifyContent: 'center',
  },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700', textAlign: 'center' },
  note: { maxWidth: 320, fontSize: 15, lineHeight: 22, textAlign: 'center' },
});
