/*
 * Takes a new owner through two pages, the type of business and then the names, contact and
 * password, and on to a code that completes the account. `SignUp` holds all input and stays
 * mounted throughout; setting `form` switches to `SignUpCode`, and clearing it returns to the
 * filled-in names page. Along the way the input, without the password, is written to the sign-up
 * draft, from which a later visit starts. `SignUpCode` records the challenge in the same draft, so
 * that `next` must have saved it before.
 */
import type { CodeProof } from '@meradin/wire/session/otp';
import { useEffect, useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useFieldChain } from '../../kit/keyboard/useFieldChain';
import { enterAfterAccountSignIn } from '../gate/enterAfterAccountSignIn';
import { AgreeRow } from './AgreeRow';
import { AuthField } from './AuthField';
import { isSendable, loginIdentifierOf } from './loginIdentifier';
import { OtpVerifyScreen } from './OtpVerifyScreen';
import { requestSignupOTP } from './otpRequest';
import { PASSWORD_MIN_LENGTH } from './passwordLength';
import { SetupFrame } from './setup/SetupFrame';
import { newBusiness, setupSlots, type TypePick } from './setup/setupSlots';
import { TypePicker } from './setup/TypePicker';
import { useSetupSteps } from './setup/useSetupSteps';
import { proveSignupEmail, type SignupForm, signup } from './signup';
import { askedBefore, keepSignupDraft, leaveSignupDraft, type SignupDraft, signupDraft } from './signupDraft';
import { signupPhoneE164, signupPhoneProblem } from './signupPhone';
import { TextLink } from './TextLink';

/** A new owner: what they run, what it is called, then a code. */
export function SignUp(props: {
  /**
   * Wins over the contact in the draft; empty means that the draft's one is used.
   */
  contact: string;
  onBack: () => void;
  /** With the number or address that has an account already. */
  onSignIn: (contact: string) => void;
}) {
  const t = useT();
  // The draft is read once, on the first render. The password starts empty, since it is never
  // written to the draft and has to be typed again.
  const [typed, setTyped] = useState(() => {
    const { business = '', owner = '', contact = '' } = signupDraft() ?? {};
    return { business, owner, contact: props.contact || contact, password: '' };
  });
  // The group has a default and the type has none, so a new user sees a group opened but must
  // still choose a type.
  const [pick, setPick] = useState<TypePick>(() => {
    const { group = 'fnb', type = '' } = signupDraft() ?? {};
    return { group, type };
  });
  const steps = useSetupSteps(pick.group);
  // Whoever had got to the names goes on there.
  const [hasType, setHasType] = useState(Boolean(typed.business && pick.type));
  // Not part of the draft: consent has to be given again on each visit.
  const [agrees, setAgrees] = useState(false);
  const { business, owner, contact } = typed;
  // Set by the first press of the button. Until then no field shows an error, so nobody is
  // corrected while still typing.
  const [checked, setChecked] = useState(false);
  // Null while typing. Once set, it is the checked copy that the code step sends, with the contact
  // already parsed.
  const [form, setForm] = useState<SignupForm | null>(null);
  const scroll = useRef<ScrollView>(null);
  // Reads `problems` and `chain`, which are declared further down. That works because it runs only
  // on a press, after the render is complete.
  const next = () => {
    setChecked(true);
    const sendable = contactOf(contact);
    // The order of the keys in `problems` is the order of the fields. With a name for the business
    // but none for the owner, this gives 1, and the owner field gets the focus; -1 means that
    // nothing is wrong.
    const wrong = Object.values(problems).findIndex(Boolean);
    if (sendable && agrees && wrong < 0) {
      // Saved right away, as the delayed save is cancelled once `form` is set. `asked` is carried
      // over so that an earlier challenge is not lost.
      keepSignupDraft({ asked: signupDraft()?.asked, business, owner, contact, ...pick });
      // `contact` comes last so that the parsed object replaces the typed string.
      setForm({ ...typed, ...pick, contact: sendable });
    } else if (wrong >= 0) chain.focus(wrong);
    // On a small phone it lies below the edge, and the button would seem to do nothing. Its reason is drawn first.
    else requestAnimationFrame(() => scroll.current?.scrollToEnd({ animated: true }));
  };
  const chain = useFieldChain(4, { onLastSubmit: next, safeSubmit: true });

  // Computed on each render, so a message goes away as soon as its field is right. Each entry is
  // either false or a translated text. The names are trimmed for the check; the password is
  // measured as typed.
  const problems = {
    business: !business.trim() && t('signup.error.business'),
    owner: !owner.trim() && t('signup.error.owner'),
    contact: !contactOf(contact) && t(contactProblemKey(contact)),
    password:
      typed.password.length < PASSWORD_MIN_LENGTH &&
      t('signup.error.passwordTooShort', { min: PASSWORD_MIN_LENGTH }),
  };
  // Joins value, change handler, error and keyboard chain for one input. `place` must match both
  // the order on screen and the order of keys in `problems`, or the focus lands in the wrong
  // field.
  const field = (name: keyof typeof typed, place: number) => ({
    value: typed[name],
    // Updates from the latest state, so changes to two fields in quick succession, as with
    // autofill, do not undo each other.
    onChangeText: (text: string) => setTyped((now) => ({ ...now, [name]: text })),
    ...(checked && problems[name] && { helper: problems[name], helperTone: 'bad' as const }),
    style: styles.field,
    ...chain.wrapped(place),
  });

  // Once the code is asked for, what was typed stands in the draft already, and is forgotten with the sign-in.
  useKeptDraft(form === null, { business, owner, contact, ...pick });
  // Shares the pick and the name outside this component, again on each change.
  useEffect(() => newBusiness.set({ pick, name: business }), [pick, business]);

  // Returns a handler that ends the draft before leaving. It wraps the exits out of the sign-up,
  // not the steps back within it.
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
          // The type, the names, the password and the consent are still in state, so the names
          // page reappears as it was left.
          setForm(null);
        }}
        onSignIn={leave(() => props.onSignIn(contact.trim()))}
      />
    );
  }
  // Optional: without a registered preview, `aside` stays empty.
  const { Preview } = setupSlots;
  const frame = {
    steps,
    step: 1,
    aside: Preview && <Preview />,
    corner: (
      <TextLink label={t('businessKind.hasAccount')} onPress={leave(() => props.onSignIn(contact.trim()))} />
    ),
  };
  // The type page comes first and is skipped when the draft already had a name and a type. Going
  // back from the names page only clears `hasType`, so nothing typed is lost.
  if (!hasType) {
    return (
      <SetupFrame
        {...frame}
        page="type"
        title={t('businessKind.title')}
        lead={t('businessKind.lead')}
        onBack={leave(props.onBack)}
        foot={
          <PrimaryCta
            label={t(pick.type ? 'businessKind.next' : 'businessKind.pick')}
            iconAfter={pick.type ? I.ArrowR : undefined}
            disabled={!pick.type}
            onPress={() => setHasType(true)}
          />
        }
      >
        <TypePicker pick={pick} onPick={setPick} />
      </SetupFrame>
    );
  }
  const sendable = contactOf(contact);
  // Checked against the contact as it is typed now, so the "again" texts disappear when it is
  // changed to another address.
  const hasCode = Boolean(sendable && askedBefore(addressOf(sendable)));
  return (
    <SetupFrame
      {...frame}
      page="names"
      scroll={scroll}
      title={t('signup.title')}
      lead={t(hasCode ? 'signup.leadAgain' : 'signup.lead')}
      onBack={() => setHasType(false)}
      foot={<PrimaryCta label={t(hasCode ? 'signup.nextAgain' : 'signup.next')} onPress={next} />}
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
      <AgreeRow agrees={agrees} isMissing={checked && !agrees} onToggle={() => setAgrees(!agrees)} />
    </SetupFrame>
  );
}

/** Follows the typing at a distance. */
function useKeptDraft(isTyping: boolean, typed: Omit<SignupDraft, 'asked'>) {
  // Taken apart because the caller builds a new object on each render. As a dependency, that
  // object would restart the timer every time.
  const { business, owner, contact, group, type } = typed;
  useEffect(() => {
    // An untouched form is not saved. `group` is left out of the check because it has a default
    // and says nothing about the user having begun.
    if (!isTyping || (!business && !owner && !contact && !type)) return;
    // Each change restarts the 300 ms, so a run of quick keystrokes is saved once, after the last.
    const timer = setTimeout(
      () => keepSignupDraft({ asked: signupDraft()?.asked, business, owner, contact, group, type }),
      300,
    );
    // Also runs on unmount and when `isTyping` turns false, so a waiting save cannot write the
    // draft again after the user has left or gone on to the code.
    return () => clearTimeout(timer);
  }, [isTyping, business, owner, contact, group, type]);
}

/**
 * Fits the code screen to a sign-up: it wraps the request to remember the challenge, and turns the
 * proof into an account.
 */
function SignUpCode(props: { form: SignupForm; onBack: () => void; onSignIn: () => void }) {
  const t = useT();
  const { form, onBack, onSignIn } = props;
  const { contact } = form;
  // A code counts once; what it has proven is still there when the rest has to be tried again.
  const emailProof = useRef<{ email_proof: string }>(null);

  // The order matters: prove the address if there is one, create the account, then enter. A
  // failure stops the steps after it, and a retry starts again from the top.
  async function finish(proof: CodeProof) {
    if ('email' in contact) {
      // `??=` runs the exchange only while no proof is held. If `signup` fails afterwards, the
      // next try reuses the stored proof and does not spend the code a second time.
      emailProof.current ??= await proveSignupEmail(contact.email, proof.otp_code ?? '');
    }
    // For a number the ref is still null, so the code's own proof is sent.
    await signup(form, emailProof.current ?? proof);
    await enterAfterAccountSignIn();
  }
  return (
    <OtpVerifyScreen
      order={contact}
      asked={askedBefore(addressOf(contact))}
      request={async (order, locale) => {
        const challenge = await requestSignupOTP(order, locale);
        // Stored with the address it was asked for, so a challenge can be told apart from one for
        // another contact. The draft must exist here; `next` has written it before this component
        // is shown.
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

/**
 * The plain string for either kind of contact, used wherever a challenge is stored or looked up,
 * so that both sides compare the same form.
 */
const addressOf = (contact: SignupForm['contact']) => ('email' in contact ? contact.email : contact.phone);

/**
 * Parses the typed contact into what the server gets, or null when it cannot be used. Both the
 * validation and the submit go through it, so they cannot disagree.
 */
function contactOf(typed: string): SignupForm['contact'] | null {
  const identifier = loginIdentifierOf(typed);
  if (identifier?.kind === 'email') return isSendable(identifier) ? { email: identifier.email } : null;
  // Everything not recognized as an address is tried as a number, from the raw text and by the
  // sign-up's own phone rules rather than those of the login identifier.
  const phone = signupPhoneE164(typed);
  return phone ? { phone } : null;
}

/**
 * Expects a contact that `contactOf` has already refused; it only chooses the wording.
 */
function contactProblemKey(typed: string): string {
  // An "@" shows that an address was meant, so "ana@" gets the email message and not one about
  // phone numbers.
  if (typed.includes('@')) return 'otp.errors.invalidEmail';
  const problem = signupPhoneProblem(typed);
  if (problem === 'phone_required') return 'signup.error.contact';
  // A missing country gets its own hint; other phone problems share the general message.
  return problem === 'phone_needs_country' ? 'signup.error.needsCountry' : 'otp.errors.invalidPhone';
}

/**
 * With a basis of 260 and a gap of 24, two fields fit beside each other from a width of 544; below
 * that they wrap and grow to the full row.
 */
const styles = StyleSheet.create({
  // Two beside each other where the card is wide enough.
  fields: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24, rowGap: 16 },
  field: { flexGrow: 1, flexBasis: 260 },
});
