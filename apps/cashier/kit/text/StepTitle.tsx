import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { Text, type TextProps } from './Text';

/** Screen readers look at a page a few times a second. */
const SEEN_MS = 200;

/**
 * The title of a step that takes the place of another one, which is said, too. Nobody hears what a live region came with:
 * it is there first, and then its title.
 */
export function StepTitle(props: TextProps) {
  const [isSaid, say] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => say(true), SEEN_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    // Android would leave out a view that draws nothing.
    <View aria-live="polite" collapsable={false}>
      <Text role="heading" aria-hidden={!isSaid} {...props} />
    </View>
  );
}
