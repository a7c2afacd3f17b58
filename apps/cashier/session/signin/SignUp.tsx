import { BUSINESS_GROUPS, type BusinessGroup } from '@meradin/domain/outlet/businessType';
import type { CodeProof } from '@meradin/wire/session/otp';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { useFieldChain } from '../../kit/keyboard/useFieldChain';
import { Text } from '../../kit/text/Text';
import { enterAfterAccountSignIn } from '../gate/enterAfterAccountSignIn';
import { AuthField } from './AuthField';
import { AuthFrame } from './AuthFrame';
import { isSendable, loginIdentifierOf } from './loginIdentifier';
import { OtpVerifyScreen } from './OtpVerifyScreen';
import { requestSignupOTP } from './otpRequest';
import { PASSWORD_MIN_LENGTH } from './passwordLength';
import { proveSignupEmail, type SignupForm, signup } from './signup';
import { askedBefore, keepSignupDraft, leaveSignupDraft, type SignupDraft, signupDraft } from './signupDraft';
import { signupPhoneE164, signupPhoneProblem } from './signupPhone';

/** A new owner: what the business is called, then a code. */
export function SignUp(props: {
  contact: string;
  onBack: () => void;
  /** With the number or address that has an account already. */
  onSignIn: (contact: string) => void;
}) {
  const t = useT();
  const [typed, setTyped] = useState(() => {
    const { business = '', owner = '', contact = '' } = signupDraft() ?? {};
    return { business, owner, contact: props.contact || contact, password: '' };
  });
  const [group, setGroup] = useState<BusinessGroup>(signupDraft()?.group ?? 'fnb');
  const { business, owner, contact } = typed;
  const [checked, setChecked] = useState(false);
  const [form, setForm] = useState<SignupForm | null>(null);
  const next = () => {
    setChecked(true);
    const sendable = contactOf(contact);
    if (sendable && Object.values(problems).every((problem) => !problem)) {
      keepSignupDraft({ asked: signupDraft()?.asked, business, owner, contact, group });
      setForm({ ...typed, group, contact: sendable });
    }
  };
  const chain = useFieldChain(4, { onLastSubmit: next, safeSubmit: true });

  const problems = {
    business: !business.trim() && t('signup.error.business'),
    owner: !owner.trim() && t('signup.error.owner'),
    contact: !contactOf(contact) && t(contactProblemKey(contact)),
    password:
      typed.password.length < PASSWORD_MIN_LENGTH &&
      t('signup.error.passwordTooShort', { min: PASSWORD_MIN_LENGTH }),
  };
  const field = (name: keyof typeof typed, place: number) => ({
    value: typed[name],
    onChangeText: (text: string) => setTyped((now) => ({ ...now, [name]: text })),
    ...(checked && problems[name] && { helper: problems[name], helperTone: 'bad' as const }),
    style: styles.field,
    ...chain.wrapped(place),
  });

  useKeptDraft({ business, owner, contact, group });

  const leave = (how: () => void) => () => {
    leaveSignupDraft();
    how();
  };
  if (form) {
    return (
      <SignUpCode
        form={form}
        onBack={() => {
          // Whoever comes back wants another code, or it for another number.
          keepSignupDraft({ ...signupDraft()!, asked: undefined });
          setForm(null);
        }}
        onSignIn={leave(() => props.onSignIn(contact.trim()))}
      />
    );
  }
  const sendable = contactOf(contact);
  const hasCode = Boolean(sendable && askedBefore(addressOf(sendable)));
  return (
    <AuthFrame
      title={t('signup.title')}
      lead={t(hasCode ? 'signup.leadAgain' : 'signup.lead')}
      onBack={leave(props.onBack)}
      wide
    >
      <View style={styles.fields}>
        <AuthField
          label={t('signup.business')}
          purpose="shopName"
          maxLength={200}
          {...field('business', 0)}
        />
        <AuthField label={t('signup.owner')} purpose="personName" maxLength={200} {...field('owner', 1)} />
        <AuthField
          label={t('login.identifier')}
          purpose="reference"
          autoComplete="username"
          {...field('contact', 2)}
        />
        <AuthField label={t('signup.password')} purpose="newPassword" {...field('password', 3)} />
      </View>
      <Text style={styles.label}>{t('signup.vertical')}</Text>
      <View role="group" aria-label={t('signup.vertical')} style={styles.verticals}>
        {BUSINESS_GROUPS.map((each) => (
          <SelectChip
            key={each}
            label={t(`signup.vertical.${each}`)}
            selected={each === group}
            onPress={() => setGroup(each)}
          />
        ))}
      </View>
      <PrimaryCta
        label={t(hasCode ? 'signup.nextAgain' : 'signup.next')}
        onPress={next}
        style={styles.submit}
      />
    </AuthFrame>
  );
}

/** Follows the typing at a distance. */
function useKeptDraft(typed: Omit<SignupDraft, 'asked'>) {
  const { business, owner, contact, group } = typed;
  useEffect(() => {
    if (!business && !owner && !contact) return;
    const timer = setTimeout(
      () => keepSignupDraft({ asked: signupDraft()?.asked, business, owner, contact, group }),
      300,
    );
    return () => clearTimeout(timer);
  }, [business, owner, contact, group]);
}

function SignUpCode(props: { form: SignupForm; onBack: () => void; onSignIn: () => void }) {
  const t = useT();
  const { form, onBack, onSignIn } = props;
  const { contact } = form;
  // A code counts once; what it has proven is still there when the rest has to be tried again.
  const emailProof = useRef<{ email_proof: string }>(null);

  async function finish(proof: CodeProof) {
    if ('email' in contact) {
      emailProof.current ??= await proveSignupEmail(contact.email, proof.otp_code ?? '');
    }
    await signup(form, emailProof.current ?? proof);
    await enterAfterAccountSignIn();
  }
  return (
    <OtpVerifyScreen
      order={contact}
      asked={askedBefore(addressOf(contact))}
      request={async (order, locale) => {
        const challenge = await requestSignupOTP(order, locale);
        keepSignupDraft({ ...signupDraft()!, asked: { contact: addressOf(contact), challenge } });
        return challenge;
      }}
      onProof={finish}
      submitLabel={t('signup.submit')}
      onBack={onBack}
      onSignIn={onSignIn}
    />
  );
}

const addressOf = (contact: SignupForm['contact']) => ('email' in contact ? contact.email : contact.phone);

function contactOf(typed: string): SignupForm['contact'] | null {
  const identifier = loginIdentifierOf(typed);
  if (identifier?.kind === 'email') return isSendable(identifier) ? { email: identifier.email } : null;
  const phone = signupPhoneE164(typed);
  return phone ? { phone } : null;
}

function contactProblemKey(typed: string): string {
  if (typed.includes('@')) return 'otp.errors.invalidEmail';
  const problem = signupPhoneProblem(typed);
  if (problem === 'phone_required') return 'signup.error.contact';
  return problem === 'phone_needs_country' ? 'signup.error.needsCountry' : 'otp.errors.invalidPhone';
}

const styles = StyleSheet.create({
  // Two beside each other where the card is wide enough.
  fields: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24 },
  field: { marginTop: 20, flexGrow: 1, flexBasis: 260 },
  label: { marginTop: 20, marginBottom: 8, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  verticals: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  submit: { marginTop: 28 },
});
