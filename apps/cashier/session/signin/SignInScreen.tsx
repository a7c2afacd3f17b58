/*
 * Draws the sign-in form and keeps no form state of its own: values come in as props, and edits
 * and presses go out through callbacks. The field chain links the two inputs and submits from the
 * last one. The button for a code changes its icon and label to tell where the code will go. The
 * one action that bypasses the parent is the kitchen mode link, which switches the app's phase
 * directly.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useFieldChain } from '../../kit/keyboard/useFieldChain';
import { MutedText, SubText } from '../../kit/text/Text';
import { CONTROL } from '../../kit/theme/spacing';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { enterPhase } from '../../shell/boot/rootState';
import { AuthField } from './AuthField';
import { AuthFrame } from './AuthFrame';
import { AuthMessage } from './AuthMessage';
import { loginErrorCopy } from './loginErrorCopy';
import { TextLink } from './TextLink';

/**
 * The parent must feed changes back through `identifier` and `password`, or typing has no effect.
 */
export interface SignInScreenProps {
  identifier: string;
  password: string;
  /**
   * Carries only the field that changed, so the parent has to merge it into its state rather than
   * replace it.
   */
  onChange: (change: { identifier?: string; password?: string }) => void;
  /**
   * Locks the fields, the "forgot" link and the code button, and is passed to the submit button.
   */
  busy?: boolean;
  /**
   * Any thrown value; `loginErrorCopy` turns it into text here, and a falsy one shows no message.
   */
  error?: unknown;
  /** Just now, by "forgot your password". */
  passwordChanged?: boolean;
  /** Then the code for a number goes to the address of its account. */
  isWhatsAppDown?: boolean;
  /**
   * Called by the button and also by the keyboard's submit on the password field.
   */
  onSubmit: () => void;
  /** Signs in without the password. */
  onCode: () => void;
  /**
   * Takes no argument: the parent already holds the identifier and can prefill the reset with it.
   */
  onForgot: () => void;
  onRegister: () => void;
}

/**
 * The rest parameter `on` gathers the callbacks that are not taken out by name, so a new prop that
 * is not a callback should be named in the list.
 */
export function SignInScreen({
  identifier,
  password,
  onChange,
  busy,
  error,
  passwordChanged,
  isWhatsAppDown,
  ...on
}: SignInScreenProps) {
  const t = useT();
  const theme = useThemeOnly();
  // The 2 must match the number of fields, and the places 0 and 1 given to `wrapped` their order
  // on screen. In the password field, `returnKeyType` stands after the spread so that "go" wins
  // over what the chain sets.
  const chain = useFieldChain(2, { onLastSubmit: on.onSubmit, safeSubmit: true });
  // Judged from the raw text while typing: "ana@" already shows email, while "0812" or an empty
  // field shows WhatsApp. While WhatsApp is down it is email for numbers too, matching the channel
  // `LoginScreen` then orders.
  const byEmail = isWhatsAppDown || identifier.includes('@');
  return (
    <AuthFrame
      title={t('login.title')}
      lead={t(passwordChanged ? 'login.passwordChanged' : 'login.lead')}
      foot={
        <View style={styles.foot}>
          <View style={styles.join}>
            <SubText style={styles.question}>{t('login.noAccount')}</SubText>
            <TextLink label={t('login.register')} onPress={on.onRegister} strong />
          </View>
          <TextLink label={t('kitchenMode.open')} onPress={() => enterPhase('kitchenPair')} />
        </View>
      }
    >
      <AuthField
        label={t('login.identifier')}
        icon={I.User}
        purpose="reference"
        autoComplete="username"
        value={identifier}
        onChangeText={(text) => onChange({ identifier: text })}
        editable={!busy}
        style={styles.field}
        {...chain.wrapped(0)}
      />
      <AuthField
        label={t('login.password')}
        icon={I.Lock}
        purpose="password"
        value={password}
        onChangeText={(text) => onChange({ password: text })}
        editable={!busy}
        style={styles.field}
        {...chain.wrapped(1)}
        returnKeyType="go"
      />
      <TextLink label={t('login.forgot')} onPress={on.onForgot} disabled={busy} style={styles.forgot} />
      {Boolean(error) && <AuthMessage>{loginErrorCopy(error, t)}</AuthMessage>}
      <PrimaryCta label={t('login.submit')} busy={busy} onPress={on.onSubmit} style={styles.submit} />
      <View style={styles.or}>
        <View style={[styles.rule, { backgroundColor: theme.surfaceBorder }]} />
        <MutedText style={styles.orText}>{t('login.or')}</MutedText>
        <View style={[styles.rule, { backgroundColor: theme.surfaceBorder }]} />
      </View>
      <GhostButton
        icon={byEmail ? I.Mail : I.Chat}
        disabled={busy}
        onPress={on.onCode}
        style={{ minHeight: CONTROL.lg }}
      >
        {t(byEmail ? 'login.codeByEmail' : 'login.codeByWhatsApp')}
      </GhostButton>
    </AuthFrame>
  );
}

/**
 * The two rules share the width left beside the "or" text. `join` may wrap, so a long translation
 * moves the register link to a second line.
 */
const styles = StyleSheet.create({
  field: { marginTop: 20 },
  forgot: { alignSelf: 'flex-end' },
  submit: { marginTop: 12 },
  or: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 20, marginBottom: 20 },
  rule: { flex: 1, height: 1 },
  orText: { fontSize: 13, lineHeight: 18 },
  foot: { alignItems: 'center' },
  join: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    columnGap: 6,
  },
  question: { fontSize: 15, lineHeight: 20 },
});
