/*
 * Shows the phone number and the e-mail address of an account as two settings rows, each with its
 * state and the tasks open to it. A row only reports which task was pressed; the card joins it
 * with the channel and opens one sheet for the pair. Once that sheet is done, the card closes it,
 * reloads the identifiers and tells its parent through onProven. What a row offers is decided in
 * identifierActions, from the account and the channels the server sends by.
 */
import type { IdentifierKind } from '@meradin/wire/session/identifiers';
import { useState } from 'react';
import type { AccountIdentifiers } from '../../api/session/accountIdentifiersCache';
import { useSendsBy } from '../../api/session/me';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryButton } from '../../kit/controls/PrimaryButton';
import { I } from '../../kit/icons/I';
import { Note } from '../../kit/settings/Note';
import { Pill } from '../../kit/settings/Pill';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { readPhone } from '../signin/readPhone';
import { AccountIdentifiersSheet } from './AccountIdentifiersSheet';
import {
  identifierOf,
  identifierPrimaryVerify,
  identifierRowActions,
  unprovenHintKey,
} from './identifierActions';
import { useAccountIdentifiers } from './useAccountIdentifiers';

type Task = 'verify' | 'change';

/** The number and the address that open the account. */
export function IdentifiersCard({ onProven }: { onProven: () => void }) {
  const t = useT();
  const { identifiers, reload } = useAccountIdentifiers();
  // Both rows share this state, so one sheet at most is open; null means none.
  const [open, setOpen] = useState<{ task: Task; channel: IdentifierKind } | null>(null);
  // The hooks have to stay above this return, because React needs them in the same order on each
  // render.
  if (!identifiers) return null;
  const close = () => setOpen(null);
  const row = (channel: IdentifierKind) => (
    <Identifier
      account={identifiers}
      channel={channel}
      onOpen={(task) => setOpen({ task, channel })}
      last={channel === 'email'}
    />
  );
  return (
    <SettingsCard title={t('account.ids.title')} desc={t('account.ids.lead')} icon={I.Shield}>
      {row('phone')}
      {row('email')}
      {!identifiers.has_password && <Note>{t('account.ids.needsPassword')}</Note>}
      {open && (
        <AccountIdentifiersSheet
          {...open}
          onClose={close}
          onDone={() => {
            close();
            reload();
            onProven();
          }}
        />
      )}
    </SettingsCard>
  );
}

function Identifier(props: {
  account: AccountIdentifiers;
  channel: IdentifierKind;
  onOpen: (task: Task) => void;
  last: boolean;
}) {
  const t = useT();
  const { account, channel, onOpen } = props;
  const sendsBy = useSendsBy();
  const { value, isVerified } = identifierOf(account, channel);
  const { verify, change } = identifierRowActions(account, channel, sendsBy);
  // With sendsBy at ['email'], an unproven phone gets the noWhatsApp hint and neither button. An
  // empty value that could get a code has no hint.
  const hintKey = unprovenHintKey(account, channel, sendsBy);
  // The e-mail is looked at before the phone: when both wait for proof, the e-mail gets the
  // PrimaryButton and the phone a GhostButton, so the card never shows two primary ones.
  const Verify = identifierPrimaryVerify(account, sendsBy) === channel ? PrimaryButton : GhostButton;
  return (
    <SettingsRow
      icon={channel === 'email' ? I.Mail : I.Phone}
      label={(channel === 'phone' && readPhone(value)?.pretty) || value || t(`account.ids.none.${channel}`)}
      badge={
        value ? (
          <Pill tone={isVerified ? 'success' : 'gold'}>
            {t(isVerified ? 'account.ids.isVerified' : 'account.ids.isUnverified')}
          </Pill>
        ) : undefined
      }
      desc={hintKey && t(hintKey)}
      descTone={verify ? 'gold' : undefined}
      last={props.last}
      controlEnd
    >
      {change && (
        <GhostButton onPress={() => onOpen('change')}>
          {t(value ? 'account.change' : 'account.ids.add')}
        </GhostButton>
      )}
      {verify && <Verify onPress={() => onOpen('verify')}>{t('account.ids.verify')}</Verify>}
    </SettingsRow>
  );
}
