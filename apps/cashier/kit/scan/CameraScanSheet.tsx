import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '../../i18n/I18nProvider';
import { playScanCue } from '../../platform/media/scanCue';
import { I } from '../icons/I';
import { AppModal } from '../modal/AppModal';
import { ModalCloseButton } from '../modal/ModalCloseButton';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { BarcodeCamera } from './BarcodeCamera';
import { CameraTrouble } from './CameraTrouble';
import type { CameraState } from './cameraState';
import { type ScanLine, ScannedLine, ScanWarning } from './ScannedLine';

export type ScanOutcome =
  | { kind: 'counted'; key: string; name: string }
  /** The screen goes on with the code, and closes the camera for it. */
  | { kind: 'opened' }
  /** The server is asked for it. */
  | { kind: 'asked'; isIn: Promise<boolean> }
  | { kind: 'warn'; message: string };

export interface CameraScanSheetProps {
  open: boolean;
  onClose: () => void;
  onCode: (code: string) => ScanOutcome;
  lineOf?: (key: string) => ScanLine | null;
  onMinusOne?: (key: string) => void;
  /** After a typed quantity: the code that still lies before the camera, and its line. */
  heldCode?: string | null;
  shownLine?: { key: string; name: string } | null;
  /** Below it all, at the edge of the screen. */
  footer?: ReactNode;
}

/** Counts or takes the goods held before the camera, one after another. */
export function CameraScanSheet({ open, ...sheet }: CameraScanSheetProps) {
  const t = useT();
  return (
    <AppModal visible={open} onRequestClose={sheet.onClose} label={t('scan.title')}>
      <Stage {...sheet} />
    </AppModal>
  );
}

const STAGE = '#0B1220';

function Stage(props: Omit<CameraScanSheetProps, 'open'>) {
  const t = useT();
  const insets = useSafeAreaInsets();
  const [state, setState] = useState<CameraState>('starting');
  const [torch, setTorch] = useState(false);
  const [askSignal, setAskSignal] = useState(0);
  const [attempt, setAttempt] = useState(0);
  const [line, setLine] = useState(props.shownLine ?? null);
  const [warning, setWarning] = useState<string | null>(null);

  const take = (code: string) => {
    const outcome = props.onCode(code);
    if (outcome.kind === 'asked') void outcome.isIn.then((isIn) => playScanCue(isIn ? 'hit' : 'warn'));
    else playScanCue(outcome.kind === 'warn' ? 'warn' : 'hit');
    setWarning(outcome.kind === 'warn' ? outcome.message : null);
    if (outcome.kind === 'counted') setLine({ key: outcome.key, name: outcome.name });
  };
  const shown = line && props.lineOf?.(line.key);
  const works = state === 'ready' || state === 'starting';

  return (
    <View style={styles.stage}>
      <View style={[styles.bar, { paddingTop: insets.top + 8 }]}>
        <ModalCloseButton tone="onStage" accessibilityLabel={t('common.close')} onPress={props.onClose} />
        <Text role="heading" style={styles.title}>
          {t('scan.title')}
        </Text>
        {state === 'ready' ? (
          <Press
            label={t(torch ? 'scan.torchOff' : 'scan.torchOn')}
            selected={torch}
            onPress={() => setTorch(!torch)}
            style={[styles.torch, torch && styles.lit]}
          >
            <I.Torch color={torch ? STAGE : '#FFFFFF'} />
          </Press>
        ) : (
          <View style={styles.torch} />
        )}
      </View>
      <View style={styles.view}>
        <BarcodeCamera
          key={attempt}
          onCode={take}
          onState={setState}
          torch={torch}
          askSignal={askSignal}
          heldCode={props.heldCode}
          style={StyleSheet.absoluteFill}
        />
        {works ? (
          <View style={styles.aim} />
        ) : (
          <CameraTrouble
            state={state}
            onAsk={() => setAskSignal(askSignal + 1)}
            onRetry={() => setAttempt(attempt + 1)}
          />
        )}
      </View>
      <View
        aria-live="polite"
        style={[styles.foot, { paddingBottom: (props.footer ? 0 : insets.bottom) + 16 }]}
      >
        {works && !warning && !shown ? <Text style={styles.hint}>{t('scan.aim')}</Text> : null}
        {warning ? <ScanWarning text={warning} /> : null}
        {line && shown ? (
          <ScannedLine
            name={line.name}
            line={shown}
            onMinusOne={props.onMinusOne && (() => props.onMinusOne?.(line.key))}
          />
        ) : null}
      </View>
      {props.footer}
    </View>
  );
}

const styles = StyleSheet.create({
  stage: { flex: 1, backgroundColor: STAGE },
  bar: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 12, paddingBottom: 8 },
  title: { flex: 1, textAlign: 'center', fontSize: 16, fontWeight: '700', color: '#FFFFFF' },
  torch: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  lit: { backgroundColor: '#FFFFFF' },
  view: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 16,
    paddingHorizontal: 24,
    overflow: 'hidden',
  },
  aim: {
    width: '100%',
    maxWidth: 340,
    height: 170,
    borderRadius: 22,
    borderWidth: 3,
    borderColor: '#FFFFFF',
    // Darkens the rest of the picture, which may be as white as the frame.
    boxShadow: '0 0 0 2000px rgba(11,18,32,0.5)',
  },
  hint: { margin: 'auto', fontSize: 15, fontWeight: '600', color: '#FFFFFF' },
  foot: {
    width: '100%',
    minHeight: 100,
    paddingTop: 16,
    maxWidth: 520,
    alignSelf: 'center',
    paddingHorizontal: 16,
    gap: 8,
  },
});
