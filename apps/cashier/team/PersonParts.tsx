/*
 * Supplies the labelled parts of a form about a person: role, outlets, the question about a
 * namesake, and contact. They are controlled by their parent: a tap or a keystroke only calls
 * onChange, and the screen follows once the new value comes back as a prop. The one thing
 * remembered here is the role that RolePart began with.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { SelectChip } from '../kit/controls/SelectChip';
import { FormPart } from '../kit/form/FormPart';
import { TextField } from '../kit/form/TextField';
import { readPhone } from '../session/signin/readPhone';
import { TextLink } from '../session/signin/TextLink';
import { useFittingRoles } from '../session/useFittingRoles';
import { type CapabilityRow, canText } from './canCaps';
import { readContact } from './newPerson';
import { contactRequired, isBusinessRole, roleName } from './teamRoles';

/** Which role, and what it may do. */
export function RolePart<Role extends string>(props: {
  roles: readonly Role[];
  value: string;
  perms: readonly CapabilityRow[] | null;
  /** Leads to all that the role may do. */
  onOpenPerms?: (role: string) => void;
  onChange: (role: Role) => void;
}) {
  const t = useT();
  const { value, onOpenPerms } = props;
  // Keeps the role from the first render, whatever is chosen later, and useFittingRoles gets it
  // next to the roles on offer. To begin with another person's role, the part has to be mounted
  // anew.
  const [own] = useState(value);
  const roles = useFittingRoles(props.roles, own);
  // The link to all rights needs a handler and a role that isn't one of the whole business; the
  // hint below the label follows the chosen role.
  return (
    <FormPart
      label={t('team.part.role')}
      hint={canText(value, props.perms, t)}
      more={
        onOpenPerms &&
        !isBusinessRole(value) && (
          <TextLink
            label={t('team.canSeeAllTpl', { role: roleName(value, t) })}
            onPress={() => onOpenPerms(value)}
          />
        )
      }
    >
      <View style={styles.chips}>
        {roles.map((role) => (
          <SelectChip
            key={role}
            label={roleName(role, t)}
            selected={role === value}
            onPress={() => props.onChange(role)}
          />
        ))}
      </View>
    </FormPart>
  );
}

/** Where someone works; nothing in a business with a single outlet. */
export function OutletsPart(props: {
  /** Those that the person at the till decides about. */
  outlets: readonly { id: string; name: string }[];
  /** The names of the others, which stay as they are. */
  others?: readonly { id: string; name: string }[];
  value: readonly string[];
  onChange: (ids: string[]) => void;
}) {
  const t = useT();
  const { outlets, others = [], value } = props;
  // Both lists count: one outlet to decide about and one other are enough to show the part.
  if (outlets.length + others.length < 2) return null;
  // Ids outside `outlets` are carried over untouched, or a tap would drop places that this viewer
  // doesn't decide about. For the rest, the comparison flips the tapped id and keeps the others.
  // With outlets a and b and the value [x, a], tapping b gives [x, a, b], and tapping a gives [x].
  const toggle = (id: string) =>
    props.onChange([
      ...value.filter((known) => !outlets.some((outlet) => outlet.id === known)),
      ...outlets.map((outlet) => outlet.id).filter((known) => (known === id) !== value.includes(known)),
    ]);
  const places = others.map(({ name }) => name).join(', ');
  return (
    <FormPart
      label={t('team.part.outlets')}
      hint={places ? t('team.outlets.othersTpl', { places }) : undefined}
    >
      <View style={styles.chips}>
        {outlets.map(({ id, name }) => (
          <SelectChip key={id} label={name} selected={value.includes(id)} onPress={() => toggle(id)} />
        ))}
      </View>
    </FormPart>
  );
}

/** Whoever is promoted keeps their sales, hours and PIN; a colleague of the same name has their own. */
export function NamesakePart(props: {
  namesake: { name: string; role: string };
  /**
   * Null until answered. The strict comparison then selects neither chip, so “other” doesn't look
   * chosen.
   */
  value: boolean | null;
  onChange: (isSame: boolean) => void;
}) {
  const t = useT();
  const { name, role } = props.namesake;
  return (
    <FormPart label={t('team.namesake.askTpl', { name, role: roleName(role, t) })}>
      <View style={styles.chips}>
        {[true, false].map((isSame) => (
          <SelectChip
            key={String(isSame)}
            label={t(isSame ? 'team.namesake.same' : 'team.namesake.other')}
            selected={props.value === isSame}
            onPress={() => props.onChange(isSame)}
          />
        ))}
      </View>
    </FormPart>
  );
}

/** One field for a phone number or an email address, as at the sign-in. */
export function ContactPart(props: {
  role: string;
  value: string;
  /** Instead of whether it may stay empty. */
  hint?: string | undefined;
  onChange: (typed: string) => void;
  onEnter?: () => void;
}) {
  const t = useT();
  const { value } = props;
  // Up to five characters nothing is called wrong, so the hint doesn't scold someone who has just
  // begun to type.
  const isWrong = value.trim().length > 5 && readContact(value) === null;
  const phone = value.includes('@') ? null : readPhone(value);
  // The first that fits wins: the warning, then the number neatly written as proof that it was
  // understood, then the caller's hint, then whether the field is required. A caller's hint thus
  // replaces the neat number but never the warning.
  const hint = isWrong
    ? t('team.contact.wrong')
    : phone?.valid && !props.hint
      ? phone.pretty
      : (props.hint ?? t(contactRequired(props.role) ? 'team.contact.required' : 'team.contact.optional'));
  return (
    <FormPart label={t('team.part.contact')} hint={hint}>
      <TextField
        size="lg"
        purpose="email"
        value={value}
        onChangeText={props.onChange}
        onSubmitEditing={props.onEnter}
        accessibilityLabel={t('team.part.contact')}
        maxLength={254}
      />
    </FormPart>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
