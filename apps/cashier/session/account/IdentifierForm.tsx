/*
 * Collects a new phone number or email together with the account's password and asks the server to
 * start the change. On success both the input and the server's answer go to onStarted; on failure
 * the form stays filled in and shows the error. The parent can mount it again with the earlier
 * input.
 */
import type { IdentifierChangeStarted, IdentifierKind } from '@meradin/wire/session/identifiers';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { startIdentifierChange } from '../../api/session/identifiers';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import type { TextInputHandle } from '../../kit/text/TextInput';
import { AuthField } from '../signin/AuthField';
import { AuthMessage } from '../signin/AuthMessage';
import { identifierErrorCopy } from './identifierErrorCopy';

/**
 * Carries the password along with the value, so the form can be filled in again from it through
 * typed.
 */
export interface NewIdentifier {
  channel: IdentifierKind;
  value: string;
  current_password: string;
}

/** The new number or address, and the password that shows whose account it is. */
export function IdentifierForm(props: {
  channel: IdentifierKind;
  /** Before, when it has to be mended. */
  typed?: NewIdentifier;
  onStarted: (change: NewIdentifier, answer: IdentifierChangeStarted) => void;
}) {
  const t = useT();
  const locale = useLocale();
  const { channel } = props;
  const isEmail = channel === 'email';
  // typed is read only on mounting; a later change of that prop doesn't overwrite what is in the
  // fields.
  const [value, setValue] = useState(props.typed?.value ?? '');
  const [password, setPassword] = useState(props.typed?.current_password ?? '');
  const passwordField = useRef<TextInputHandle>(null);
  const { busy, error, setError, attempt } = useAttempt();
  // A value of spaces alone counts as empty, but the password is taken exactly as typed.
  const isComplete = value.trim() !== '' && password !== '';

  const submit = () =>
    attempt(async () => {
      // Checked again here because the keyboard's send key calls submit without passing through
      // the disabled button.
      if (!isComplete) return;
      const change = { channel, value: value.trim(), current_password: password };
      // The request is awaited before onStarted is called, so a failure skips the callback and is
      // left to attempt. The value goes out trimmed: ' 0812 ' is sent as '0812'.
      props.onStarted(change, await startIdentifierChange({ ...change, locale }));
    });
  // Wraps a setter so that typing in either field also clears the last error, which no longer fits
  // the changed input.
  const type = (set: (text: string) => void) => (text: string) => {
    setError(null);
    set(text);
  };

  // The keyboard leads from the value to the password and then submits. Both fields are locked
  // while busy, so they keep matching what was sent.
  return (
    <View style={styles.form}>
      <AuthField
        label={t(`account.ids.new.${channel}`)}
        icon={isEmail ? I.Mail : I.Phone}
        purpose={isEmail ? 'email' : 'reference'}
        autoComplete={isEmail ? 'email' : 'tel'}
        inputMode={isEmail ? 'email' : 'tel'}
        value={value}
        onChangeText={type(setValue)}
        editable={!busy}
        autoFocus
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => passwordField.current?.focus()}
      />
      <AuthField
        label={t('changePin.password')}
        icon={I.Lock}
        purpose="password"
        helper={t('changePin.passwordHint')}
        value={password}
        onChangeText={type(setPassword)}
        editable={!busy}
        inputRef={passwordField}
        returnKeyType="send"
        submitBehavior="submit"
        onSubmitEditing={() => void submit()}
      />
      {Boolean(error) && <AuthMessage>{identifierErrorCopy(error, t)}</AuthMessage>}
      <PrimaryCta
        label={t('account.ids.sendCode')}
        busy={busy}
        disabled={!isComplete}
        onPress={() => void submit()}
        style={styles.submit}
      />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: 16, paddingTop: 4 }, submit: { marginTop: 8 } });
