/*
 * Shows the app's version and, behind repeated taps on it, a way to the diagnostics. Taps are
 * counted by registerVersionTap; once it fires, the step goes from closed to asks, and the right
 * password takes it on to open. Closing either sheet leads back to closed, from where the taps
 * start the way anew.
 */
import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { TextField } from '../kit/form/TextField';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { Press } from '../kit/Press';
import { ProblemText } from '../kit/text/ProblemText';
import { Text } from '../kit/text/Text';
import { APP_VERSION } from '../shell/update/appVersion';
import { PLAYGROUND_PASSWORD, passwordAccepts, registerVersionTap } from './versionTaps';

/**
 * The type import leaves nothing at run time, and require runs only when this is called: the
 * diagnostics and all their samples aren't loaded for a till that never opens them.
 */
const playground = (): typeof import('./PlaygroundSheet') => require('./PlaygroundSheet');

/** Seven taps and a password lead whoever helps the shop to its diagnostics. */
export function VersionLabel({ password = PLAYGROUND_PASSWORD }: { password?: string | null }) {
  const t = useT();
  // A ref, as a tap changes nothing that is drawn. The first tap lies infinitely long after the
  // last one, so it can't count as following another.
  const taps = useRef({ count: 0, last: Number.NEGATIVE_INFINITY });
  const [step, setStep] = useState<'closed' | 'asks' | 'open'>('closed');
  const close = () => setStep('closed');
  const tap = () => {
    // With a password of null the taps are registered as switched off, as no word could then be
    // the right one.
    const { state, fired } = registerVersionTap(taps.current, Date.now(), password !== null);
    taps.current = state;
    if (fired) setStep('asks');
  };
  // The module is kept after its first require, so each drawing gets the same component and the
  // sheet holds its state.
  const Playground = step === 'open' ? playground().PlaygroundSheet : null;
  return (
    <>
      <Press label={`${t('help.version')} ${APP_VERSION}`} onPress={tap}>
        <Text style={styles.version}>{APP_VERSION}</Text>
      </Press>
      {step === 'asks' && (
        <AskPassword
          isRight={(typed) => passwordAccepts(typed, password)}
          onRight={() => setStep('open')}
          onClose={close}
        />
      )}
      {Playground && <Playground onClose={close} />}
    </>
  );
}

function AskPassword(props: {
  isRight: (typed: string) => boolean;
  onRight: () => void;
  onClose: () => void;
}) {
  const t = useT();
  // What was typed lives only as long as this sheet: closed and asked again, the field is empty.
  const [typed, setTyped] = useState('');
  const [isWrong, setWrong] = useState(false);
  // Serves the button and the keyboard's enter key alike. A wrong word leaves the sheet open, with
  // the text still there to be corrected.
  const enter = () => (props.isRight(typed) ? props.onRight() : setWrong(true));
  return (
    <ButtonSheet
      title={t('help.playground')}
      width={420}
      onClose={props.onClose}
      label={t('help.open')}
      onPress={enter}
    >
      <TextField
        autoFocus
        purpose="password"
        value={typed}
        onChangeText={(text) => {
          setTyped(text);
          // The complaint was about the former text, so it goes with the first change.
          setWrong(false);
        }}
        onSubmitEditing={enter}
        accessibilityLabel={t('help.playgroundPassword')}
        placeholder={t('help.playgroundPassword')}
      />
      {isWrong && <ProblemText style={styles.wrong}>{t('help.playgroundWrong')}</ProblemText>}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  version: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  wrong: { marginTop: 8, fontSize: 14, lineHeight: 19 },
});
