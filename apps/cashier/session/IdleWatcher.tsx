import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { noteTouch } from '../kit/notice/calm';
import { onUserActivity } from '../platform/userActivity';
import { type IdleWatch, watchIdle } from './watchIdle';

/** Stands around the screens of a signed-in till and notices when nobody touches them any more. */
export function IdleWatcher(props: {
  timeoutMs: number;
  sessionStartedAtMs?: number;
  onIdle: () => void;
  children?: ReactNode;
}) {
  const { timeoutMs, sessionStartedAtMs } = props;
  const onIdle = useEffectEvent(props.onIdle);
  const watch = useRef<IdleWatch>(null);
  useEffect(() => {
    const own = watchIdle({ timeoutMs, sessionStartedAtMs, onIdle: () => onIdle() });
    watch.current = own;
    const endActivity = onUserActivity(() => {
      noteTouch();
      own.noteActivity();
    });
    return () => {
      endActivity();
      own.end();
    };
  }, [timeoutMs, sessionStartedAtMs]);

  // Sees each touch before the screens do, and never takes it from them.
  const seeTouch = () => {
    noteTouch();
    watch.current?.noteActivity();
    return false;
  };
  return (
    <View
      style={styles.fill}
      onStartShouldSetResponderCapture={seeTouch}
      onMoveShouldSetResponderCapture={seeTouch}
    >
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
