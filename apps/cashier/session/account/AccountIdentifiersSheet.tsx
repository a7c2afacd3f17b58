/*
 * Leads through one of two tasks in a single sheet: proving the contact an account has, or
 * replacing it. Proving goes straight to the code step. Replacing shows a form first; its answer
 * is kept in `started`, and that moves the sheet on to the code step. An accepted code ends in a
 * toast and `onDone`, while leaving calls `onClose`.
 */
import type { IdentifierChangeStarted, IdentifierKind } from '@meradin/wire/session/identifiers';
import type { OtpChallenge } from '@meradin/wire/session/otp';
import { useState } from 'react';
import {
  confirmIdentifierChange,
  confirmIdentifierVerification,
  requestIdentifierVerification,
  startIdentifierChange,
} from '../../api/session/identifiers';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { SubText } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { CodeEntry } from '../signin/CodeEntry';
import { codeLead } from '../signin/codeLead';
import { contactFields, loginIdentifierOf } from '../signin/loginIdentifier';
import { type CodeStepOptions, useCodeStep } from '../signin/useCodeStep';
import { IdentifierForm, type NewIdentifier } from './IdentifierForm';
import { identifierErrorCopy } from './identifierErrorCopy';

/** Verifies the number or address that the account has, or gives it another one. */
export function AccountIdentifiersSheet(props: {
  task: 'verify' | 'change';
  channel: IdentifierKind;
  onClose: () => void;
  onDone: () => void;
}) {
  const t = useT();
  const toast = useToast();
  const { task, channel, onClose } = props;
  // Says which step a change is at: undefined shows the form, a value shows the code step.
  const [started, setStarted] = useState<{ change: NewIdentifier; answer: IdentifierChangeStarted }>();
  // Kept apart from `started`, so that going back, which clears that one, still finds the form
  // filled with what was entered.
  const [typed, setTyped] = useState<NewIdentifier>();
  // Reached only after a confirmation has resolved; if that rejects, neither the toast nor
  // `onDone` happens.
  const finish = (textKey: string) => {
    toast.show(t(textKey), { tone: 'success' });
    props.onDone();
  };

  let step = (
    <IdentifierForm
      channel={channel}
      typed={typed}
      onStarted={(change, answer) => {
        setTyped(change);
        setStarted({ change, answer });
      }}
    />
  );
  if (task === 'verify') {
    // There is nothing to carry from a form, so the order is null and the channel comes from the
    // props.
    step = (
      <Code
        order={null}
        request={(_order, locale) => requestIdentifierVerification(channel, locale)}
        onProof={async (proof) => {
          await confirmIdentifierVerification(channel, proof);
          finish(`account.ids.verified.${channel}`);
        }}
        onBack={onClose}
      />
    );
  } else if (started) {
    // The form's request has already been answered, so that answer is handed in as `asked`.
    step = (
      <Code
        order={started.change}
        typed={started.change.value}
        asked={started.answer}
        request={async (change, locale) => {
          const answer = await startIdentifierChange({ ...change, locale });
          // Asking again starts the change anew. Its answer has to replace the former one, because
          // the confirmation below takes `change_id` from here.
          setStarted({ change, answer });
          return answer;
        }}
        onProof={async (proof) => {
          // False means the change went through but the session doesn't go on, so the toast asks
          // for a new sign-in instead of naming the changed contact.
          const goesOn = await confirmIdentifierChange(started.answer.change_id, proof);
          finish(goesOn ? `account.ids.changed.${channel}` : 'account.ids.signInAgain');
        }}
        onBack={onClose}
      />
    );
  }
  // On the form `started` is undefined and so is `onBack`; from the code step it returns to the
  // form. The `onBack` given to `Code` closes the whole sheet instead.
  return (
    <ModalSheet
      onClose={onClose}
      onBack={started && (() => setStarted(undefined))}
      title={t(`account.ids.${task}.${channel}`)}
      icon={channel === 'email' ? I.Mail : I.Phone}
    >
      {step}
    </ModalSheet>
  );
}

/**
 * `Order` is whatever `request` needs to ask again: null when verifying, the new contact when
 * changing. `atOnce` is left out of the props because it is fixed to true for both tasks.
 */
function Code<Order>(props: Omit<CodeStepOptions<Order>, 'atOnce'> & { typed?: string }) {
  const t = useT();
  const step = useCodeStep({ ...props, atOnce: true });
  // When nothing typed can be read as a contact, `codeLead` gets undefined and has only the
  // challenge to go by.
  const typed = loginIdentifierOf(props.typed ?? '');
  return (
    <>
      <SubText style={{ fontSize: 15, lineHeight: 22 }}>
        {codeLead(
          step.challenge as OtpChallenge | null,
          step.asking,
          t,
          typed ? contactFields(typed) : undefined,
        )}
      </SubText>
      <CodeEntry
        step={step}
        errorText={(error) => identifierErrorCopy(error, t)}
        submitLabel={t('account.ids.verify')}
      />
    </>
  );
}
