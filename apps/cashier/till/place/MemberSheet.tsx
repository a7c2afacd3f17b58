import type { CustomerList, ListedCustomer } from '@meradin/wire/customers/customers';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { apiFetch } from '../../api/http/client';
import { type GuestChange, useChangeGuest } from '../../bills/useChangeGuest';
import { getCart, useCart } from '../../cart/cartStore';
import { guestNameOf, withGuestName } from '../../cart/guestName';
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { customerChipState, nameCandidateFromQuery } from '../../order/customerName';
import { closeSheet } from '../sheets';

const SHOWN = 20;
/** People type several letters in this time. */
const PAUSE_MS = 200;

/** Whose order it is: a member, or for `takesName` anybody who has told their name. */
export function MemberSheet(props: { takesName?: boolean; onClose?: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { takesName, onClose = closeSheet } = props;
  const changeGuest = useChangeGuest();
  const [query, setQuery] = useState('');
  const found = useMembers(query);
  const member = useCart((cart) => cart.customer);
  const typed = useCart(guestNameOf);
  const chosen = customerChipState(member?.name, takesName ? typed : '');
  const newName = takesName ? nameCandidateFromQuery(query) : null;
  const choose = (change: GuestChange) => {
    changeGuest(change);
    onClose();
  };
  const none = query.trim() === '' ? 'memberSheet.empty' : 'memberSheet.none';
  const note = found === 'failed' ? t('memberSheet.failed') : found?.length === 0 ? t(none) : '';
  return (
    <ModalSheet open title={t('topbar.addMember')} avoidKeyboard onClose={onClose}>
      <TextField
        autoFocus
        prefixIcon={I.Search}
        value={query}
        onChangeText={setQuery}
        placeholder={t('memberSheet.search')}
        accessibilityLabel={t('memberSheet.search')}
      />
      <View style={styles.list}>
        {chosen.kind !== 'empty' && (
          <Press
            label={t('topbar.removeMemberTpl', { name: chosen.name })}
            onPress={() => choose(member ? { customer: null } : withGuestName(getCart(), ''))}
            style={[styles.row, { borderColor: theme.rowRule }]}
          >
            <Text numberOfLines={1} style={styles.name}>
              {chosen.name}
            </Text>
            <I.X size={18} color={theme.textMuted} />
          </Press>
        )}
        {newName && (
          <Press
            onPress={() => choose({ customer: null, ...withGuestName(getCart(), newName) })}
            style={[styles.row, { borderColor: theme.rowRule }]}
          >
            <I.UserPlus size={20} color={theme.activeAccent} />
            <View style={styles.texts}>
              <Text numberOfLines={1} style={styles.name}>
                {t('customerSearch.useNameTpl', { name: newName })}
              </Text>
              <Text style={[styles.phone, { color: theme.textMuted }]}>{t('customerSearch.useNameSub')}</Text>
            </View>
          </Press>
        )}
        {note !== '' && <Text style={[styles.note, { color: theme.textMuted }]}>{note}</Text>}
        {Array.isArray(found) &&
          found.map(({ id, name, phone }) => (
            <Press
              key={id}
              onPress={() => choose({ customer: { id, name, phone: phone ?? undefined } })}
              style={[styles.row, { borderColor: theme.rowRule }]}
            >
              <Text numberOfLines={1} style={styles.name}>
                {name}
              </Text>
              <Text style={[styles.phone, { color: theme.textMuted }]}>{phone}</Text>
            </Press>
          ))}
      </View>
    </ModalSheet>
  );
}

function useMembers(query: string): readonly ListedCustomer[] | 'failed' | null {
  const [found, setFound] = useState<readonly ListedCustomer[] | 'failed' | null>(null);
  useEffect(() => {
    const request = new AbortController();
    const asked = setTimeout(() => {
      const search = new URLSearchParams({ q: query.trim(), limit: String(SHOWN) });
      apiFetch<CustomerList>(`/v1/customers?${search}`, { signal: request.signal }).then(
        ({ customers }) => setFound(customers),
        () => !request.signal.aborted && setFound('failed'),
      );
    }, PAUSE_MS);
    return () => {
      clearTimeout(asked);
      request.abort();
    };
  }, [query]);
  return found;
}

const styles = StyleSheet.create({
  list: { minHeight: 320, paddingTop: 8 },
  note: { paddingVertical: 32, fontSize: 15, lineHeight: 20, textAlign: 'center' },
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    borderBottomWidth: 1,
  },
  texts: { flex: 1, gap: 2 },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  phone: { fontSize: 14, lineHeight: 20 },
});
