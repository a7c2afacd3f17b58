/*
 * Walks through adding a person in two steps, who they are and then their PIN, and ends on a sheet
 * that tells the result. The draft, the step, the busy flag and the outcome come from
 * useAddPerson; what shows here, what the button says and when it may be pressed is derived from
 * them on each render. Edits go back through adding.change as a part of the person. Once `added`
 * is set, the form gives way to the news of an invitation or of a PIN, and the parent decides
 * through onClose or onAnother what comes next.
 */
import { PIN_LENGTH } from '@meradin/domain/access/pinLength';
import { shortName } from '@meradin/domain/text/shortName';
import { StyleSheet } from 'react-native';
import { useOutlets } from '../api/outlet/useTillOutlet';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { SubText } from '../kit/text/Text';
import { useCan } from '../session/permissions/useCan';
import type { CapabilityRow } from './canCaps';
import { InvitationNews, invitationTitleKey } from './InvitationNews';
import { NewPinNews } from './NewPinNews';
import { contactOf, isDescribed } from './newPerson';
import { PersonErrorText } from './PersonErrorText';
import { PersonForm } from './PersonForm';
import { NamesakePart } from './PersonParts';
import { PinForm } from './PinForm';
import { SigninLinkRow } from './SigninLinkRow';
import { contactRequired } from './teamRoles';
import type { TeamView } from './teamView';
import { useAddPerson } from './useAddPerson';

export interface AddPersonProps {
  view: TeamView;
  outlets: readonly { id: string; name: string }[];
  /** What the roles may do, as far as the business decided it. */
  perms: readonly CapabilityRow[] | null;
  /**
   * Handed on to useAddPerson; nothing here calls it directly.
   */
  onAdded: () => void;
  onClose: () => void;
  /** Begins with the next person. */
  onAnother: () => void;
}

/** Who they are, then their PIN. */
export function AddPersonSheet({ view, outlets, perms, ...props }: AddPersonProps) {
  const t = useT();
  const everywhere = outlets.map(({ id }) => id);
  const adding = useAddPerson(view, everywhere, props.onAdded);
  const { person, namesake, step, busy, added } = adding;
  // Being entitled isn't enough for the row with the link: it also waits for the outcome 'added',
  // which brings the id that the row needs. A person who is only queued gets no link yet.
  const getsSigninLink = contactRequired(person.role) && view.viewer.businessRole !== '';
  const places = useOutlets().filter(({ modules }) => modules?.includes('absensi'));
  // The hint about clocking in needs the right to manage employees and at least one chosen outlet
  // with the module 'absensi'; an outlet without a list of modules doesn't count. useCan stands
  // left of the `&&` so that it runs on each render, as a hook must.
  const mayClock = useCan('hr.employee.manage') && places.some(({ id }) => person.outletIds.includes(id));
  // Someone invited gets no PIN here, so for them 'who' is already the last step and the button
  // saves at once.
  const isLast = step === 'pin' || adding.isInvited;
  const save = () => void adding.save();
  const next = () => (isLast ? save() : adding.setStep('pin'));
  // For a namesake, null means that nobody has answered yet, while true and false both count as
  // answers. The PIN is measured on its own step only, or else an empty one would block the way to
  // it.
  const isComplete =
    isDescribed(person, outlets.length) &&
    (!namesake || person.isNamesake !== null) &&
    (step === 'who' || person.pin.length === PIN_LENGTH);

  // Comes after the hooks, so their order stays the same when the outcome arrives. Name, contact
  // and PIN are still read from the draft, so it has to outlive the save for as long as this sheet
  // is open.
  if (added) {
    return (
      // A sheet of its own: the second of two quick presses on “Simpan” doesn't close it.
      <ModalSheet
        key="added"
        onClose={props.onClose}
        title={t(added.kind === 'invited' ? invitationTitleKey(added.outcome) : 'team.add.doneTitle')}
        footer={
          <>
            <GhostButton onPress={props.onAnother} style={styles.second}>
              {t('team.add.another')}
            </GhostButton>
            <PrimaryCta label={t('team.add.finish')} onPress={props.onClose} style={styles.main} />
          </>
        }
      >
        {added.kind === 'invited' ? (
          <InvitationNews name={person.name} {...contactOf(person)} outcome={added.outcome} />
        ) : (
          <>
            <NewPinNews name={shortName(person.name)} pin={person.pin} isQueued={added.kind === 'queued'} />
            {mayClock && <SubText style={styles.clock}>{t('team.add.clock')}</SubText>}
            {added.kind === 'added' && getsSigninLink && (
              <SigninLinkRow id={added.id} name={person.name} last />
            )}
          </>
        )}
      </ModalSheet>
    );
  }
  // Enter gets a handler only while the form is complete, so it can't get past the disabled
  // button. On the PIN step it saves directly, which is what `next` would do there too. Back
  // exists on the PIN step alone and leads to 'who'.
  return (
    <ButtonSheet
      busy={busy}
      onClose={props.onClose}
      onBack={step === 'pin' ? () => adding.setStep('who') : undefined}
      title={t(step === 'who' ? 'team.add.title' : 'team.pin.titleTpl', { name: shortName(person.name) })}
      subtitle={step === 'pin' ? t('team.pin.body') : undefined}
      width={560}
      label={t(adding.isInvited ? 'team.add.invite' : isLast ? 'team.add.save' : 'team.add.next')}
      disabled={!isComplete}
      onPress={next}
    >
      {step === 'who' ? (
        <>
          <PersonForm
            person={person}
            viewer={view.viewer}
            outlets={outlets}
            perms={perms}
            onChange={adding.change}
            onEnter={isComplete ? next : undefined}
          />
          {namesake && (
            <NamesakePart
              namesake={namesake}
              value={person.isNamesake}
              onChange={(isNamesake) => adding.change({ isNamesake })}
            />
          )}
        </>
      ) : (
        <PinForm
          pin={person.pin}
          onChange={(pin) => adding.change({ pin })}
          onEnter={isComplete ? save : undefined}
        />
      )}
      <PersonErrorText error={adding.error} />
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  second: { flex: 1 },
  main: { flex: 2 },
  clock: { fontSize: 15, lineHeight: 22 },
});
