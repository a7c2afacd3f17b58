/*
 * Lets a device become a kitchen display by typing a code. Typed text is sanitized first, then
 * kept, and sent once it has its full length; the button sends the same code again by hand.
 * Success enters the kitchen phase, and a refusal is shown below the field.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { I } from '../kit/icons/I';
import { useAttempt } from '../kit/load/useAttempt';
import { AuthField } from '../session/signin/AuthField';
import { AuthFrame } from '../session/signin/AuthFrame';
import { AuthMessage } from '../session/signin/AuthMessage';
import { enterPhase } from '../shell/boot/rootState';
import {
  KITCHEN_CODE_LEN,
  type KitchenRefusal,
  keepCodeAfterRefusal,
  redeemKitchenCode,
  sanitizeKitchenCode,
} from './redeemKitchenCode';

/** Takes the code that the owner sees in the settings, and goes on by itself once it is whole. */
export function KitchenPairScreen() {
  const t = useT();
  const [code, setCode] = useState('');
  const { busy, attempt } = useAttempt();
  const [refusal, setRefusal] = useState<KitchenRefusal | null>(null);

  // The code comes as an argument because the state still holds the previous text when typing
  // triggers this.
  const submit = (typed: string) =>
    attempt(async () => {
      // An old refusal disappears before the new answer arrives.
      setRefusal(null);
      const why = await redeemKitchenCode(typed);
      if (why === null) return enterPhase('kitchen');
      setRefusal(why);
      // Some refusals leave the code in place, so that the button can send it again without
      // retyping.
      if (!keepCodeAfterRefusal(why)) setCode('');
    });

  const type = (text: string) => {
    const typed = sanitizeKitchenCode(text);
    setCode(typed);
    // The comparison keeps a whole code from being sent twice when a change leaves the sanitized
    // text as it was, such as a stray character that gets dropped.
    if (typed.length === KITCHEN_CODE_LEN && typed !== code) void submit(typed);
  };

  return (
    <AuthFrame
      title={t('kitchenMode.pair.title')}
      lead={t('kitchenMode.pair.lead')}
      onBack={() => enterPhase('out')}
    >
      <AuthField
        label={t('kitchenMode.pair.code')}
        icon={I.Keypad}
        purpose="code"
        value={code}
        onChangeText={type}
        editable={!busy}
        style={styles.code}
      />
      {refusal && <AuthMessage>{t(`kitchenMode.refusal.${refusal}`)}</AuthMessage>}
      <PrimaryCta
        label={t('kitchenMode.pair.submit')}
        busy={busy}
        disabled={code.length < KITCHEN_CODE_LEN}
        onPress={() => void submit(code)}
        style={styles.submit}
      />
    </AuthFrame>
  );
}

const styles = StyleSheet.create({ code: { marginTop: 20 }, submit: { marginTop: 20 } });
