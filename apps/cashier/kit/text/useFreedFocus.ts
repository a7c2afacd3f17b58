import { type Ref, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { TextInput } from 'react-native';

/**
 * Gives the focus back before a field goes away. React Native forgets such a field first, then can't take the focus from it,
 * and believes for good that it is still typed into. Of one that has the focus from the start it hears late, when somebody
 * else may have taken it: that is said at once, too.
 */
export function useFreedFocus(given?: Ref<TextInput>, isFirst = false): Ref<TextInput> {
  const field = useRef<TextInput>(null);
  useImperativeHandle(given, () => field.current!, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only as it appears
  useLayoutEffect(() => {
    const own = field.current;
    if (isFirst) own?.focus();
    return () => TextInput.State.blurTextInput(own ?? undefined);
  }, []);
  return field;
}
