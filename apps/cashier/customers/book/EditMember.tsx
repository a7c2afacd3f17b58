/*
 * Edits a member in a sheet, and offers to merge two members when the new number turns out to
 * belong to another. Saving normalises the phone, builds a change from the fields that differ and
 * sends just that. If the server refuses and an owner of the number is found, that owner is kept
 * in state, and the form then shows them with a way to open their page or, where permitted, to
 * merge this member into them. Changing the number withdraws that offer.
 */
import { normalizeIDPhone } from '@meradin/domain/contact/normalizeIDPhone';
import { formatMemberPhone } from '@meradin/domain/customers/formatMemberPhone';
import { builtInTier, TIER_ORDER } from '@meradin/domain/customers/tiers';
import type { CustomerChange, ListedCustomer } from '@meradin/wire/customers/customers';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { mergeCustomer, patchCustomer } from '../../api/customers/customers';
import { DisplayError } from '../../api/http/apiError';
import { currentStatus } from '../../api/online/onlineStatus';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TwoTapButton } from '../../kit/controls/TwoTapButton';
import { TextField } from '../../kit/form/TextField';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText } from '../../kit/text/Text';
import { useGuarded } from '../../session/approval/useGuarded';
import { MoreAboutMember } from '../MoreAboutMember';
import { ownerOfNumber } from '../ownerOfNumber';
import { CustomerRow } from '../picker/CustomerRow';
import { requestedMember } from './memberRequest';

/** Sends only what was changed, so that two people can correct different things. */
export function EditMember(props: { member: ListedCustomer; onSaved: () => void; onClose: () => void }) {
  const t = useT();
  const { member, onSaved, onClose } = props;
  // The fields take their first values from the member once, at mount. A fresh member prop doesn't
  // overwrite what is being typed, but `save` compares with the prop as it is then.
  const [name, setName] = useState(member.name);
  const [phone, setPhone] = useState(formatMemberPhone(member.phone ?? ''));
  const [email, setEmail] = useState(member.email ?? '');
  const [notes, setNotes] = useState(member.notes);
  // A built-in tier is held in the form `builtInTier` gives it, so that it can equal one of the
  // chip keys; another tier keeps its own text.
  const [tier, setTier] = useState<string>(builtInTier(member.tier) ?? member.tier);
  /** Who has the number already. */
  const [owner, setOwner] = useState<ListedCustomer | null>(null);
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'editmember.error' });
  const mayMerge = useGuarded('member.opening.create', { title: member.name, requireOnline: true });
  const [isSure, setSure] = useState(false);
  // The ref keeps the id of the first render, so trying a failed merge again from the same sheet
  // sends the same id and not a new one.
  const mergeId = useRef(newClientEventId());
  // A tier that isn't built in gets an extra chip after the usual ones. Without it no chip would
  // be selected, and there would be no way back after tapping another.
  const ownTier = builtInTier(member.tier) ? [] : [member.tier];

  /** The same person, entered twice. */
  const merge = (into: ListedCustomer) => {
    // Often both have the same name.
    const people = [member, into].map((each) => `${each.name} ${formatMemberPhone(each.phone ?? '')}`.trim());
    // Nothing is sent until the guard calls back, with or without an approval. The subtitle names
    // both people with their numbers, in the direction of the merge.
    return mayMerge.run(
      (approval) =>
        attempt(async () => {
          // The member being edited goes into the one who has the number, not the other way round.
          // If this rejects, the sheet isn't closed and the page doesn't move to the other member.
          await mergeCustomer(member.id, into.id, mergeId.current, approval?.token || undefined);
          onClose();
          requestedMember.set(into);
          onSaved();
        }),
      { subtitle: people.join(' → ') },
    );
  };

  // The checks run before any request: a name is required, an unreadable number is refused, and so
  // is an emptied one if the member had a number. A member who never had one may stay without.
  const save = async () => {
    const number = normalizeIDPhone(phone);
    // An owner found by the last attempt must not stay beside the outcome of this one.
    setOwner(null);
    if (!name.trim()) return setError(t('quickmember.nameRequired'));
    // A number can be corrected, but not taken away: by it the guest is found.
    if (!number && (phone.trim() || member.phone)) return setError(t('member.form.phoneInvalid'));
    // Spreading `false` adds no key, so untouched fields are absent from the request. Correcting
    // just the notes sends `{ notes }`; clearing a stored email sends `{ email: null }`, since
    // null says "remove" where a missing key says "leave".
    const change: CustomerChange = {
      ...(name.trim() !== member.name && { name: name.trim() }),
      ...(number && number !== member.phone && { phone: number }),
      ...(email.trim() !== (member.email ?? '') && { email: email.trim() || null }),
      ...(notes.trim() !== member.notes && { notes: notes.trim() }),
      ...(tier !== (builtInTier(member.tier) ?? member.tier) && { tier }),
    };
    // Comes before the offline check, so a form without changes can be closed by its save button
    // even without a connection.
    if (Object.keys(change).length === 0) return onClose();
    if (currentStatus() === 'offline') return setError(t('editmember.offline'));
    await attempt(async () => {
      // The failure is always thrown on, either as the "taken" message or as it came, so that
      // `onSaved` and `onClose` below are skipped and the typed text stays.
      await patchCustomer(member.id, change).catch(async (failure) => {
        const owner = await ownerOfNumber(failure);
        setOwner(owner);
        throw owner ? new DisplayError(t('quickmember.taken')) : failure;
      });
      onSaved();
      onClose();
    });
  };

  // One element with two possible places: above the found owner, whom the message introduces, or
  // at the end of the form for other problems.
  const trouble = <ProblemText style={styles.error}>{problem}</ProblemText>;
  return (
    <ButtonSheet
      title={member.name || t('members.edit')}
      busy={busy}
      onClose={onClose}
      label={t('common.save')}
      onPress={() => void save()}
    >
      <View style={styles.form}>
        <TextField
          purpose="personName"
          value={name}
          onChangeText={setName}
          placeholder={t('quickmember.name')}
          accessibilityLabel={t('quickmember.name')}
        />
        <TextField
          keyboardType="phone-pad"
          value={phone}
          onChangeText={(text) => {
            setPhone(text);
            // The question was about another number.
            if (owner) setError(null);
            setOwner(null);
          }}
          placeholder={t('quickmember.phone')}
          accessibilityLabel={t('quickmember.phone')}
        />
        {owner && (
          <>
            {trouble}
            <CustomerRow
              customer={owner}
              onPick={(found) => {
                onClose();
                requestedMember.set(found);
              }}
            />
            {mayMerge.isOffered && (
              <>
                {isSure && (
                  <Note tone="gold">
                    {t('editmember.mergeHint', { from: member.name, name: owner.name })}
                  </Note>
                )}
                <TwoTapButton
                  label={t('editmember.merge', { name: owner.name })}
                  confirm={t('editmember.mergeSure')}
                  disabled={busy}
                  onAsk={() => setSure(true)}
                  onConfirmed={() => void merge(owner)}
                />
              </>
            )}
          </>
        )}
        {mayMerge.isOffered && !owner && <SubText style={styles.hint}>{t('editmember.twice')}</SubText>}
        <MoreAboutMember email={email} onEmail={setEmail} notes={notes} onNotes={setNotes} />
        <View style={styles.tiers}>
          {[...TIER_ORDER, ...ownTier].map((key) => (
            <SelectChip
              key={key}
              label={builtInTier(key) ? t(`tier.${key}`) : key}
              selected={tier === key}
              onPress={() => setTier(key)}
            />
          ))}
        </View>
        {!owner && trouble}
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  form: { gap: 12, paddingBottom: 8 },
  tiers: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  hint: { fontSize: 13, lineHeight: 18 },
  error: { fontSize: 14, lineHeight: 19 },
});
