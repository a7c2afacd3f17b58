/*
 * Draws the camera picture of the time clock with a ring over it that shows by its colour how the
 * attempt stands. Whether the camera is on and what state it is in come from shared stores, the
 * attempt from useClockIn; only two counters and the measured height live here. When the camera is
 * in trouble, the ring gives way to CameraTrouble, whose buttons raise the counters and so act on
 * FaceCamera.
 */
import { useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { CameraTrouble } from '../../kit/scan/CameraTrouble';
import { Text } from '../../kit/text/Text';
import { useStore } from '../../platform/createStore';
import type { Attempt } from './attempt';
import { cameraState, isCameraOn } from './camera';
import { useClockIn } from './clock';
import { FaceCamera } from './FaceCamera';
import { ResultCard } from './ResultCard';

/**
 * Partial on purpose of the lookup: a state without an entry gets the RESTING colour.
 */
const RINGS: Partial<Record<Attempt['is'], string>> = {
  taken: '#10B981',
  recorded: '#10B981',
  kept: '#10B981',
  alreadyIn: '#F59E0B',
  looking: '#FFFFFF',
  countdown: '#FFFFFF',
};
const RESTING = 'rgba(255,255,255,0.35)';
const TROUBLES = ['denied', 'blocked', 'failed'];

/** What the camera sees, where to look, and what came of it. */
export function CameraBox({ style }: { style: StyleProp<ViewStyle> }) {
  const t = useT();
  const isOn = useStore(isCameraOn);
  const state = useStore(cameraState);
  const { attempt } = useClockIn();
  // A counter, not a flag, so each press is a change that FaceCamera can notice.
  const [askSignal, setAskSignal] = useState(0);
  // Used as the key of FaceCamera: raising it unmounts the camera and mounts a new one.
  const [tries, setTries] = useState(0);
  const [height, setHeight] = useState(0);
  // Two thirds of the height at most, and never above 430. A box of 600 gives 396, one of 700
  // would give 462 and gets 430. Before the first layout the height is 0, and so is the ring.
  const ring = Math.min(430, height * 0.66);
  const hasTrouble = isOn && TROUBLES.includes(state);
  return (
    <View onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)} style={[styles.box, style]}>
      {isOn && <FaceCamera key={tries} askSignal={askSignal} style={StyleSheet.absoluteFill} />}
      {hasTrouble ? (
        <CameraTrouble
          state={state}
          onAsk={() => setAskSignal((signal) => signal + 1)}
          onRetry={() => setTries((count) => count + 1)}
        />
      ) : (
        <View
          pointerEvents="none"
          style={[
            styles.ring,
            { width: ring * 0.76, height: ring, borderColor: RINGS[attempt.is] ?? RESTING },
            !isOn && styles.dashed,
          ]}
        >
          {!isOn && <I.User size={ring * 0.3} color={RESTING} />}
        </View>
      )}
      {attempt.is === 'idle' && !isOn && <Text style={styles.hint}>{t('hr.clock.start')}</Text>}
      <ResultCard isLow={height < 340} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden', alignItems: 'center', justifyContent: 'center', backgroundColor: '#1E293B' },
  ring: {
    marginBottom: 48,
    borderWidth: 4,
    borderRadius: '50%',
    alignItems: 'center',
    justifyContent: 'center',
  },
  dashed: { borderStyle: 'dashed', borderWidth: 3 },
  hint: {
    position: 'absolute',
    bottom: 20,
    left: 24,
    right: 24,
    fontSize: 16,
    lineHeight: 22,
    fontWeight: '600',
    textAlign: 'center',
    color: '#FFFFFF',
  },
});
