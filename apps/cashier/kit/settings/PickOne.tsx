/*
 * Shows the current choice on a button that opens a sheet with a searchable list. Whether the
 * sheet is open and what is searched for are kept here, while the choice itself belongs to the
 * caller: a tap on a row closes the sheet and reports the id through `onChange`.
 */
import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../controls/GhostButton';
import { ListSearch } from '../form/ListSearch';
import { I } from '../icons/I';
import { ModalSheet } from '../modal/ModalSheet';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

export interface Pick {
  /** "" stands for none. */
  id: string;
  label: string;
}

/** One of many, found by its name. */
export function PickOne(props: {
  title: string;
  options: readonly Pick[];
  value: string;
  onChange: (id: string) => void;
}) {
  const { title, options, value } = props;
  const t = useT();
  const theme = useThemeOnly();
  const [isOpen, setOpen] = useState(false);
  const [query, setQuery] = useState('');
  // A value that is not among the options shows the label of the first one, though no row is
  // ticked then, as rows compare with `value` itself. Without options the button is blank.
  const chosen = options.find(({ id }) => id === value) ?? options[0];
  // Spaces around the query and its case do not count: " Ko" finds "Kopi". An empty query is part
  // of any label, so the whole list shows.
  const wanted = query.trim().toLowerCase();
  return (
    <>
      <GhostButton accessibilityLabel={`${title} ${chosen?.label ?? ''}`} onPress={() => setOpen(true)}>
        {chosen?.label ?? ''}
      </GhostButton>
      <ModalSheet open={isOpen} scroll={false} title={title} width={480} onClose={() => setOpen(false)}>
        <ListSearch value={query} onChange={setQuery} label={t('rules.search')} onPaper />
        <FlatList
          data={options.filter(({ label }) => label.toLowerCase().includes(wanted))}
          keyExtractor={({ id }) => id}
          keyboardShouldPersistTaps="handled"
          style={styles.list}
          renderItem={({ item: { id, label } }) => (
            <Press
              label={label}
              selected={id === value}
              onPress={() => {
                setOpen(false);
                // Tapping the current choice only closes the sheet, so no needless change is
                // reported.
                if (id !== value) props.onChange(id);
              }}
              style={[styles.row, { borderColor: theme.rowRule }]}
            >
              <Text numberOfLines={1} style={styles.name}>
                {label}
              </Text>
              <View style={styles.mark}>{id === value && <I.Check size={20} color={theme.text} />}</View>
            </Press>
          )}
        />
      </ModalSheet>
    </>
  );
}

/**
 * The fixed height keeps the sheet from shrinking as a search leaves fewer rows.
 */
const styles = StyleSheet.create({
  list: { height: 380, marginTop: 8 },
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '500' },
  mark: { width: 24 },
});
