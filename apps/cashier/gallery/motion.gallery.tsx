/*
 * Puts the kit's motion pieces on one gallery page, where each can be watched or set off by hand.
 * The bar, the spinner and the pulsing tile run without input. The counter's pop follows its
 * number, the shaking tile waits for a call from its button, and the last tile scales while
 * pressed. State and handlers live in one component, and the resulting styles go on animated views
 * around or beside the controls.
 */
import { useState } from 'react';
import { View } from 'react-native';
import Animated from 'react-native-reanimated';
import { IndeterminateBar } from '../kit/motion/IndeterminateBar';
import { yoyoLoop } from '../kit/motion/keyframes';
import { Spinner } from '../kit/motion/Spinner';
import { useLoop } from '../kit/motion/useLoop';
import { usePop } from '../kit/motion/usePop';
import { usePressScale, useScaleStyle } from '../kit/motion/usePressScale';
import { useShake } from '../kit/motion/useShake';
import { Press } from '../kit/Press';
import { Btn } from '../kit/phone/Btn';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { AnimatedView } from '../platform/animated';
import type { GalleryPage } from './pages';

/**
 * Built once at module level, so every render hands the loop hook the same object.
 */
const pulse = yoyoLoop((opacity) => ({ opacity }), 0.55, 1, 700, 'quad');

function Motion() {
  const theme = useThemeOnly();
  const [count, setCount] = useState(1);
  const pop = usePop(count);
  const { style: shaken, shake } = useShake();
  // Taking `scale` out leaves only press props to spread on Press; the scale itself drives the
  // animated view wrapped around it.
  const { scale, ...press } = usePressScale(0.94, 80, 160);
  const tile = { width: 120, height: 72, borderRadius: 16, backgroundColor: theme.chip } as const;
  return (
    <View style={{ gap: 24, maxWidth: 360 }}>
      <IndeterminateBar color={theme.brandText} track={theme.surfaceBorder} />
      <Spinner size="large" />
      <AnimatedView testID="pulse" style={[tile, useLoop(pulse, {}, 'none')]} />
      <AnimatedView testID="pop" style={[{ alignSelf: 'flex-start' }, pop]}>
        <Text style={{ fontSize: 32, fontWeight: '700' }}>{count}</Text>
      </AnimatedView>
      <Btn label="Tambah" onPress={() => setCount(count + 1)} />
      <AnimatedView testID="shaken" style={[tile, shaken]} />
      <Btn label="Salah" variant="danger" onPress={shake} />
      <Animated.View testID="pressed" style={useScaleStyle(scale)}>
        <Press label="Tekan" {...press} style={tile} />
      </Animated.View>
    </View>
  );
}

export const pages: GalleryPage[] = [{ title: 'Motion', render: () => <Motion /> }];
