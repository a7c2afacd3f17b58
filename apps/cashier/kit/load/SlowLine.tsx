/*
 * Tells people that a wait is taking long. useSlow turns a flag into a delayed one with a timer,
 * SlowLine shows a BusyLine once the delay has passed, and BusyLine can also be used alone with a
 * text of the caller's.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Spinner } from '../motion/Spinner';
import { MutedText } from '../text/Text';

export const SLOW_MS = 4000;

/** True once the flag has been on for so long that people wonder. */
export function useSlow(on: boolean, afterMs = SLOW_MS): boolean {
  const [slow, setSlow] = useState(false);
  useEffect(() => {
    if (!on) return;
    const timer = setTimeout(() => setSlow(true), afterMs);
    // Runs when the flag goes off, the delay changes or the component unmounts. Resetting `slow`
    // makes the next wait count from the start.
    return () => {
      clearTimeout(timer);
      setSlow(false);
    };
  }, [on, afterMs]);
  // In the render where `on` goes off, `slow` is still true, as the cleanup runs later; `&& on`
  // hides the line at once.
  return slow && on;
}

/** Keeps its room from the start, so that nothing jumps when it appears. */
export function SlowLine({ testID, on }: { testID: string; on: boolean }) {
  const slow = useSlow(on);
  const t = useT();
  return (
    <View testID={`${testID}-slow-slot`} style={styles.slot}>
      {slow && <BusyLine testID={`${testID}-slow`} text={t('load.slow')} />}
    </View>
  );
}

export function BusyLine({ testID, text }: { testID: string; text: string }) {
  return (
    <View testID={testID} role="status" style={styles.line}>
      <View aria-hidden>
        <Spinner size={14} />
      </View>
      <MutedText style={styles.text}>{text}</MutedText>
    </View>
  );
}

const styles = StyleSheet.create({
  slot: { minHeight: 20 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 20 },
  text: { flexShrink: 1, fontSize: 13, lineHeight: 18 },
});
