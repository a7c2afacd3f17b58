/*
 * Shows one team member in a modal and lets the viewer change whatever personRights grants them.
 * Edits gather in a local draft, changeIn compares it with the person, and savePerson sends only
 * that difference. Saving and bringing someone back both go through finish, which reports success,
 * tells the parent and closes. Resetting a PIN, changing one's own and leaving replace the whole
 * sheet with another one, chosen by the page state.
 */
import { shortName } from '@meradin/domain/text/shortName';
import { useState } from 'react';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { unarchiveStaff } from '../api/team/staffWrites';
import { useLocale, useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { FormPart } from '../kit/form/FormPart';
import { TextField } from '../kit/form/TextField';
import { I } from '../kit/icons/I';
import { useAttempt } from '../kit/load/useAttempt';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Note } from '../kit/settings/Note';
import { SettingsRow } from '../kit/settings/SettingsRow';
import { useToast } from '../kit/toast/useToast';
import { ChangePinSheet } from '../session/account/ChangePinSheet';
import { useGuarded } from '../session/approval/useGuarded';
import { useCan } from '../session/permissions/useCan';
import type { CapabilityRow } from './canCaps';
import { LeaveSheet } from './LeaveSheet';
import { PersonErrorText } from './PersonErrorText';
import { ContactPart, OutletsPart, RolePart } from './PersonParts';
import { personRights } from './personRights';
import { contactText, statusText } from './personTexts';
import { ResetPinSheet } from './ResetPinSheet';
import { SigninLinkRow } from './SigninLinkRow';
import { changeIn, draftOf, type PersonDraft, savePerson } from './savePerson';
import type { TeamPerson, TeamView } from './teamView';

export interface PersonSheetProps {
  person: TeamPerson;
  view: TeamView;
  /**
   * May be wider than own: places found here but not in own are shown as the person's other
   * outlets.
   */
  outlets: readonly { id: string; name: string }[];
  /** Those that the viewer decides about. */
  own: readonly { id: string; name: string }[];
  perms: readonly CapabilityRow[] | null;
  onOpenPerms: (role: string) => void;
  onChanged: () => void;
  onClose: () => void;
}

/** Someone of the team: their role, where they work, how they come in. */
export function PersonSheet({
  person,
  view,
  outlets,
  own,
  perms,
  onChanged,
  onClose,
  ...props
}: PersonSheetProps) {
  const t = useT();
  const locale = useLocale();
  const toast = useToast();
  const online = useOnlineStatus() === 'online';
  const { busy, error, attempt } = useAttempt();
  // Read from the person once, on mount. A later person prop doesn't refill the draft, though
  // changeIn then compares against the new one.
  const [draft, setDraft] = useState(() => draftOf(person));
  const [page, setPage] = useState<'person' | 'pin' | 'ownPin' | 'leave'>('person');
  const resetsAlone = useCan('staff.pin.reset');
  const asksToReset = useGuarded('staff.pin.reset').isOffered;
  // Without the right itself, a reset that needs approval counts only while online.
  const resetsPins = resetsAlone || (online && asksToReset);
  // An empty own list stands for a viewer who decides about as many outlets as there are. With
  // three outlets, two of one's own pass two ids, while three pass none.
  const rights = personRights(person, view, {
    online,
    resetsPins,
    own: own.length < outlets.length ? own.map(({ id }) => id) : [],
  });
  // An empty object means that nothing differs. Null means that the draft can't be saved as it
  // stands, so the button needs a change that is neither.
  const change = changeIn(person, draft, outlets.length);
  const isDirty = change === null || Object.keys(change).length > 0;
  // Merges into the latest draft, so two edits before the next render don't undo each other.
  const edit = (part: Partial<PersonDraft>) => setDraft((now) => ({ ...now, ...part }));
  const name = shortName(person.name);

  // The order matters: when work rejects, the toast, the reload and the closing are all skipped,
  // and the sheet stays open with the draft intact.
  const finish = (message: string, work: () => Promise<unknown>) =>
    void attempt(async () => {
      await work();
      toast.show(message, { tone: 'success' });
      onChanged();
      onClose();
    });
  // A null change does nothing here, even if the button were pressed. The message takes the name
  // from the draft, since person still has the old one.
  const save = () => {
    if (change)
      finish(t('team.person.savedTpl', { name: shortName(draft.name) }), () =>
        savePerson(person, view.businessId, change),
      );
  };

  // These returns must stay below all the hooks. The draft lives in this component, so coming back
  // from the PIN or leave page finds unsaved edits still there.
  if (page === 'pin')
    return <ResetPinSheet person={person} onClose={onClose} onBack={() => setPage('person')} />;
  if (page === 'ownPin') return <ChangePinSheet onClose={onClose} />;
  if (page === 'leave') {
    return (
      <LeaveSheet
        person={person}
        businessId={view.businessId}
        outletIds={own.map(({ id }) => id)}
        onBack={() => setPage('person')}
        onLeft={() => {
          onChanged();
          onClose();
        }}
      />
    );
  }
  // Only parts that feed the draft count. The other rows act by themselves, so a viewer with just
  // those gets no footer.
  const canSave = rights.name || rights.roles.length > 0 || rights.outlets || rights.contact;
  // While busy there is no onClose, so a running save isn't left halfway. Contact details go in
  // the subtitle only when they can't be edited below, and a role that can't be changed is passed
  // as the sole choice. For someone at A and C, seen by a viewer who decides about A and B,
  // OutletsPart gets A and B to choose from and C among the others.
  return (
    <ModalSheet
      onClose={busy ? undefined : onClose}
      title={person.name}
      subtitle={[statusText(person, t, locale), !rights.contact && contactText(person)]
        .filter(Boolean)
        .join(' · ')}
      width={560}
      footer={
        canSave && (
          <PrimaryCta
            label={t('team.add.save')}
            disabled={!isDirty || change === null}
            busy={busy}
            onPress={save}
            style={{ flex: 1 }}
          />
        )
      }
    >
      {rights.name && (
        <FormPart label={t('team.part.name')}>
          <TextField
            size="lg"
            purpose="personName"
            value={draft.name}
            onChangeText={(typed) => edit({ name: typed })}
            accessibilityLabel={t('team.part.name')}
            maxLength={120}
          />
        </FormPart>
      )}
      <RolePart
        roles={rights.roles.length > 0 ? rights.roles : [person.role]}
        value={draft.role}
        perms={perms}
        onOpenPerms={props.onOpenPerms}
        onChange={(role) => edit({ role })}
      />
      {rights.outlets && (
        <OutletsPart
          outlets={own}
          others={outlets.filter(
            ({ id }) => person.outletIds.includes(id) && !own.some((one) => one.id === id),
          )}
          value={draft.outletIds}
          onChange={(outletIds) => edit({ outletIds })}
        />
      )}
      {rights.contact && (
        <ContactPart
          role={draft.role}
          value={draft.contact}
          hint={person.canSignIn ? t('team.contact.signsIn') : undefined}
          onChange={(contact) => edit({ contact })}
        />
      )}
      {rights.resetPin && (
        <SettingsRow
          icon={I.Keypad}
          label={t('team.person.resetPin')}
          last={!rights.leave}
          onPress={() => setPage('pin')}
        >
          <I.Chevron size={18} />
        </SettingsRow>
      )}
      {person.isSelf && person.hasTillPin && (
        <SettingsRow icon={I.Keypad} label={t('changePin.title')} last onPress={() => setPage('ownPin')}>
          <I.Chevron size={18} />
        </SettingsRow>
      )}
      {rights.signinLink && (
        <SigninLinkRow {...person} validUntil={person.signinLinkExpiresAt} last={!rights.leave} />
      )}
      {rights.leave && (
        <SettingsRow icon={I.Logout} label={t('team.person.leave')} last onPress={() => setPage('leave')}>
          <I.Chevron size={18} />
        </SettingsRow>
      )}
      {rights.comeBack && (
        <SettingsRow
          icon={I.RotateCcw}
          label={t('team.person.comeBack')}
          last
          onPress={() => finish(t('team.person.backTpl', { name }), () => unarchiveStaff(person.id))}
        />
      )}
      {rights.ownerOnly && <Note>{t('team.person.ownerOnly')}</Note>}
      {rights.elsewhere && <Note>{t('team.person.elsewhere')}</Note>}
      <PersonErrorText error={error} />
    </ModalSheet>
  );
}
