import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { CustomerRow, PersonRow } from './CustomerRow';
import { NewMember } from './NewMember';
import { useCustomerSearch } from './useCustomerSearch';

export interface CustomerPickerProps {
  current?: { id: string } | null;
  /** What somebody has told of themselves already: looked for first. */
  guess?: { name: string; phone: string } | undefined;
  hidePoints?: boolean;
  onPick: (customer: ListedCustomer) => void;
  /** A child needs no number where their mother pays. */
  nameIsEnough?: boolean;
  /** Other answers to "who is it", for the text typed so far. */
  above?: (query: string) => ReactNode;
  /** The same, after whoever is known. */
  below?: (query: string) => ReactNode;
}

/** Finds a member by a few letters of the name or digits of the number, or makes one of them. */
export function CustomerPicker({
  current,
  guess,
  hidePoints,
  onPick,
  above,
  below,
  nameIsEnough,
}: CustomerPickerProps) {
  const t = useT();
  const theme = useThemeOnly();
  const [query, setQuery] = useState(guess?.name ?? '');
  const [isNew, setNew] = useState(false);
  const { found, isAsking, isFailed } = useCustomerSearch(query);
  const typed = query.trim();
  if (isNew)
    return (
      <NewMember
        typed={query}
        phone={query === guess?.name ? guess.phone : ''}
        nameIsEnough={nameIsEnough}
        onMade={onPick}
      />
    );
  const none = typed ? 'memberSheet.none' : 'memberSheet.empty';
  const newLabel = typed ? t('customerSearch.newTpl', { name: typed }) : t('customerSearch.new');
  return (
    <>
      <TextField
        autoFocus
        prefixIcon={I.Search}
        value={query}
        onChangeText={setQuery}
        placeholder={t('memberSheet.search')}
        accessibilityLabel={t('memberSheet.search')}
      />
      <View style={styles.list}>
        {above?.(query)}
        {found.map((customer) => (
          <CustomerRow
            key={customer.id}
            customer={customer}
            hidePoints={hidePoints}
            isChosen={customer.id === current?.id}
            onPick={onPick}
          />
        ))}
        {below?.(query)}
        {found.length === 0 && !isAsking && (
          <MutedText style={styles.note}>{t(isFailed ? 'memberSheet.failed' : none)}</MutedText>
        )}
        <PersonRow label={newLabel} letters="+" onPress={() => setNew(true)}>
          <Text numberOfLines={1} style={[styles.name, { color: theme.activeAccent }]}>
            {newLabel}
          </Text>
        </PersonRow>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  // The sheet keeps its height while letters come and go.
  list: { minHeight: 320, paddingTop: 8 },
  note: { paddingVertical: 24, fontSize: 15, lineHeight: 20, textAlign: 'center' },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
