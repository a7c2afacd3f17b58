import { isEmail } from '@meradin/domain/contact/isEmail';
import { normalizeIDPhone } from '@meradin/domain/contact/normalizeIDPhone';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { createCustomer, isLocalCustomerId, patchCustomer } from '../../api/customers/customers';
import { findCachedCustomers } from '../../api/customers/customersCache';
import { DisplayError } from '../../api/http/apiError';
import { translateApiError } from '../../api/http/translateApiError';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TextField } from '../../kit/form/TextField';
import { useAttempt } from '../../kit/load/useAttempt';
import { ProblemText } from '../../kit/text/ProblemText';
import { useToast } from '../../kit/toast/useToast';
import { looksLikePhone } from '../../order/customerName';
import { MoreAboutMember } from '../MoreAboutMember';
import { ownerOfNumber } from '../ownerOfNumber';
import { CustomerRow } from './CustomerRow';

interface NewMemberProps {
  /** What was typed to find them: a name or a number. */
  typed: string;
  /** Known without having been typed here. */
  phone?: string;
  onMade: (customer: ListedCustomer) => void;
  /** Nobody waits at the counter: there is time for an address and a remark. */
  hasTime?: boolean;
  /** Somebody else pays, and can be reached for them. */
  nameIsEnough?: boolean;
}

/** Name and number, nothing else: a guest is waiting. */
export function NewMember({
  typed,
  phone: told = '',
  onMade,
  hasTime = false,
  nameIsEnough = false,
}: NewMemberProps) {
  const t = useT();
  const toast = useToast();
  const isNumber = looksLikePhone(typed);
  const [name, setName] = useState(isNumber ? '' : typed.trim());
  const [phone, setPhone] = useState(isNumber ? typed.trim() : told);
  const [email, setEmail] = useState('');
  const [notes, setNotes] = useState('');
  const [known, setKnown] = useState<ListedCustomer | null>(null);
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'quickmember.errorGeneric' });
  const isOffline = useOnlineStatus() === 'offline';
  // One for the form: pressed again after a lost answer, it is still the same member.
  const eventId = useRef(newClientEventId());

  const save = async () => {
    const number = normalizeIDPhone(phone);
    if (!name.trim()) return setError(t('quickmember.nameRequired'));
    const isNameless = nameIsEnough && !phone.trim();
    if (!number && !isNameless) {
      return setError(t(phone.trim() ? 'member.form.phoneInvalid' : 'quickmember.phoneRequired'));
    }
    // Refused only once the member stood, it would take the remark along.
    if (email.trim() && !isEmail(email.trim())) return setError(t('error.code.emailMalformed'));
    // Without the server, nobody else can say whose number it is.
    const owner = isOffline && number && findCachedCustomers(number).find((each) => each.phone === number);
    if (owner) {
      setKnown(owner);
      return setError(t('quickmember.taken'));
    }
    await attempt(async () => {
      const made = await createCustomer(
        { name: name.trim(), ...(number && { phone: number }) },
        eventId.current,
      ).catch(async (failure) => {
        const owner = await ownerOfNumber(failure);
        setKnown(owner);
        // The server has settled this one: what is corrected now is another request.
        eventId.current = newClientEventId();
        throw owner ? new DisplayError(t('quickmember.taken')) : failure;
      });
      onMade(await withMore(made));
    });
  };
  /** The member stands, whatever becomes of the rest. */
  async function withMore(made: ListedCustomer): Promise<ListedCustomer> {
    const more = {
      ...(email.trim() && { email: email.trim() }),
      ...(notes.trim() && { notes: notes.trim() }),
    };
    if (Object.keys(more).length === 0) return made;
    try {
      if (isLocalCustomerId(made.id)) throw new DisplayError(t('members.moreLater'));
      return await patchCustomer(made.id, more);
    } catch (failure) {
      toast.show(translateApiError(failure, t, 'members.moreLater'), { tone: 'warn', ms: 6000 });
      return made;
    }
  }
  const edit = (set: (text: string) => void) => (text: string) => {
    set(text);
    setError('');
    setKnown(null);
  };

  return (
    <View style={styles.form}>
      <TextField
        autoFocus={!name}
        purpose="personName"
        value={name}
        onChangeText={edit(setName)}
        placeholder={t('quickmember.name')}
        accessibilityLabel={t('quickmember.name')}
      />
      <TextField
        autoFocus={name !== ''}
        keyboardType="phone-pad"
        value={phone}
        onChangeText={edit(setPhone)}
        placeholder={t(nameIsEnough ? 'quickmember.phoneIfAny' : 'quickmember.phoneNeeded')}
        accessibilityLabel={t('quickmember.phone')}
        onSubmitEditing={() => void save()}
      />
      {hasTime && !isOffline && (
        <MoreAboutMember email={email} onEmail={edit(setEmail)} notes={notes} onNotes={setNotes} />
      )}
      <ProblemText style={styles.error}>{problem}</ProblemText>
      {known ? (
        <CustomerRow customer={known} onPick={onMade} />
      ) : (
        <PrimaryCta
          label={t(hasTime ? 'common.save' : 'quickmember.save')}
          busy={busy}
          onPress={() => void save()}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: 10, paddingTop: 4, paddingBottom: 8 },
  error: { fontSize: 14, lineHeight: 19 },
});
