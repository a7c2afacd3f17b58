import { useEffect, useRef, useState } from 'react';
import type { GestureResponderEvent, StyleProp, ViewStyle } from 'react-native';
import { useIsSeen } from '../modal/useIsSeen';
import { GhostButton } from './GhostButton';

/**
 * Asks by its own text before it does what can't be undone. The second of two quick taps is no answer, since nobody has
 * read the question by then; a key is one.
 */
export function TwoTapButton(props: {
  label: string;
  /** The question, which takes the label's place. */
  confirm: string;
  onConfirmed: () => void;
  /** For what else has to be read before the answer. */
  onAsk?: () => void;
  /** After so long without an answer it has asked nothing. */
  forgetsAfterMs?: number;
  /** Red also before it asks. */
  danger?: boolean;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}) {
  const { onAsk, onConfirmed, forgetsAfterMs } = props;
  const [isAsking, setAsking] = useState(false);
  const isSeen = useIsSeen(String(isAsking), true);
  const forgetting = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(forgetting.current), []);

  const press = (event: GestureResponderEvent) => {
    const isKey = (event.nativeEvent as unknown as UIEvent).detail === 0;
    if (isAsking && !isKey && !isSeen()) return;
    clearTimeout(forgetting.current);
    setAsking(!isAsking);
    if (isAsking) return onConfirmed();
    if (forgetsAfterMs) forgetting.current = setTimeout(() => setAsking(false), forgetsAfterMs);
    onAsk?.();
  };
  return (
    <GhostButton
      tone={props.danger || isAsking ? 'danger' : undefined}
      disabled={props.disabled}
      style={props.style}
      testID={props.testID}
      onPress={press}
    >
      {isAsking ? props.confirm : props.label}
    </GhostButton>
  );
}
