/*
 * Puts together the fields that describe a person and keeps no state of its own. Each field
 * reports just its own part through onChange, and the owner of the draft merges it. The chosen
 * role decides which parts follow: a contact where one is required, outlets where the role isn't
 * one of the whole business.
 */
import { useT } from '../i18n/I18nProvider';
import { FormPart } from '../kit/form/FormPart';
import { TextField } from '../kit/form/TextField';
import type { CapabilityRow } from './canCaps';
import { type NewPerson, rolesToGive } from './newPerson';
import { ContactPart, OutletsPart, RolePart } from './PersonParts';
import { contactRequired, isBusinessRole } from './teamRoles';
import type { TeamViewer } from './teamView';

/** Asks only what the chosen role needs. */
export function PersonForm(props: {
  person: NewPerson;
  viewer: TeamViewer;
  outlets: readonly { id: string; name: string }[];
  perms: readonly CapabilityRow[] | null;
  onChange: (part: Partial<NewPerson>) => void;
  /**
   * Goes to both the name and the contact field; left undefined while the form isn't ready to go
   * on.
   */
  onEnter?: () => void;
}) {
  const t = useT();
  const { person, onChange } = props;
  // A changed name also resets isNamesake, since the answer was about the earlier name. A change
  // of role reports the role alone: a contact or outlets chosen before stay in the draft even when
  // their part disappears.
  return (
    <>
      <FormPart label={t('team.part.name')}>
        <TextField
          size="lg"
          purpose="personName"
          value={person.name}
          onChangeText={(name) => onChange({ name, isNamesake: null })}
          onSubmitEditing={props.onEnter}
          accessibilityLabel={t('team.part.name')}
          maxLength={120}
          autoFocus
        />
      </FormPart>
      <RolePart
        roles={rolesToGive(props.viewer)}
        value={person.role}
        perms={props.perms}
        onChange={(role) => onChange({ role })}
      />
      {contactRequired(person.role) && (
        <ContactPart
          role={person.role}
          value={person.contact}
          onChange={(contact) => onChange({ contact })}
          onEnter={props.onEnter}
        />
      )}
      {!isBusinessRole(person.role) && (
        <OutletsPart
          outlets={props.outlets}
          value={person.outletIds}
          onChange={(outletIds) => onChange({ outletIds })}
        />
      )}
    </>
  );
}
