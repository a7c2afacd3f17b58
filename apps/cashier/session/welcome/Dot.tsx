/*
 * Draws one slide marker as a pill that can be tapped, wider and in the brand colour while its
 * slide is shown. It keeps no state: the parent says which marker is active and handles the tap.
 */
import type { ViewStyle } from 'react-native';
import { Press } from '../../kit/Press';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { AnimatedView } from '../../platform/animated';

/** One of the slides, by its place. */
export function Dot(props: { label: string; active: boolean; reduce: boolean; onPress: () => void }) {
  const theme = useThemeOnly();
  const { active } = props;
  // With reduced motion the width and colour change at once, in 0 ms.
  const moves = {
    transitionProperty: 'all',
    transitionDuration: props.reduce ? '0ms' : '260ms',
    transitionTimingFunction: 'ease-out',
  } as ViewStyle;
  return (
    <Press label={props.label} selected={active} reach={8} onPress={props.onPress}>
      <AnimatedView
        style={[
          {
            width: active ? 24 : 7,
            height: 7,
            borderRadius: 4,
            backgroundColor: active ? theme.brandText : theme.textMuted,
          },
          moves,
        ]}
      />
    </Press>
  );
}
