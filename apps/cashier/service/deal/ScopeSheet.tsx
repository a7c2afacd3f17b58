/*
 * Asks for which person and which service a separate rate is wanted, before that rate itself is
 * set. Staff and catalogue come from their hooks, the two picks and the search text are local
 * state. Null in either pick stands for all, and the button stays off until at least one of them
 * is set. Nothing is saved here: the pair of ids goes to onChosen.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { ListSearch } from '../../kit/form/ListSearch';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { PersonChips } from '../people/PersonChips';
import { useServiceStaff } from '../people/useServiceStaff';

/** More services than this are searched for. */
const MOST_IN_SIGHT = 24;

/** For whom, and for which work, something else holds than for all. */
export function ScopeSheet(props: {
  onClose: () => void;
  /**
   * At least one of the two ids is set, as the button is off while both are null.
   */
  onChosen: (staffId: string | null, itemId: string | null) => void;
}) {
  const t = useT();
  const locale = useLocale();
  const { staff } = useServiceStaff();
  const { items } = useCatalog();
  const [staffId, setStaffId] = useState<string | null>(null);
  // Kept apart from the search, so a chosen service stays chosen when the query hides its chip.
  const [itemId, setItemId] = useState<string | null>(null);
  const [query, setQuery] = useState('');
  // Both null would be the rule for everybody, which is no exception to it.
  const isForAll = staffId === null && itemId === null;
  // Names are lowered with the same locale below, or the two might not match. An empty query is
  // part of every name, so it finds all of them.
  const wanted = query.trim().toLocaleLowerCase('id');
  const found = items
    // Packages and memberships pay whoever sells them only by a rule of their own.
    .filter(({ staff_mode }) => staff_mode !== 'none')
    .map(({ id, name_localized }) => ({ id, name: pickLocalized(name_localized, locale, '') }))
    .filter(({ name }) => name.toLocaleLowerCase('id').includes(wanted));
  return (
    <ButtonSheet
      title={t('deal.add')}
      onClose={props.onClose}
      width={560}
      label={t(isForAll ? 'deal.chooseFirst' : 'deal.next')}
      disabled={isForAll}
      onPress={() => props.onChosen(staffId, itemId)}
    >
      <FormPart label={t('deal.forWhom')}>
        <View style={styles.chips}>
          <PersonChips
            people={staff.filter(({ archived_at }) => !archived_at)}
            anybody={t('deal.all')}
            chosen={staffId}
            onChoose={setStaffId}
          />
        </View>
      </FormPart>
      <FormPart label={t('deal.forWhat')}>
        {items.length > MOST_IN_SIGHT && (
          <ListSearch value={query} onChange={setQuery} label={t('deal.search')} />
        )}
        <View style={styles.chips}>
          <SelectChip
            label={t('deal.allServices')}
            selected={itemId === null}
            onPress={() => setItemId(null)}
          />
          {found.slice(0, MOST_IN_SIGHT).map(({ id, name }) => (
            <SelectChip key={id} label={name} selected={itemId === id} onPress={() => setItemId(id)} />
          ))}
        </View>
      </FormPart>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
