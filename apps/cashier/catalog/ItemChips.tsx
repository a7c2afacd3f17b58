/*
 * Draws a chip for each catalog item that passes the caller's filter and keeps no selection of its
 * own: what is chosen comes in through props, and each press hands the complete next selection to
 * onChange.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { StyleSheet, View } from 'react-native';
import { useLocale } from '../i18n/I18nProvider';
import { SelectChip } from '../kit/controls/SelectChip';
import { FormPart } from '../kit/form/FormPart';
import { useCatalog } from './useCatalog';

/** Some items that a term is about, or with `all` every one of them. Draws nothing where there is none to choose. */
export function ItemChips(props: {
  label: string;
  hint?: string;
  all?: string;
  isAll?: boolean;
  chosen: readonly string[];
  /** Also what is sold no more, as somebody may still have it. */
  withRemoved?: boolean;
  isOffered: (item: CatalogItem) => boolean;
  /**
   * The `all` chip sends an empty list with the flag turned over; a press on an item sends the new
   * list with the flag off.
   */
  onChange: (chosen: string[], isAll: boolean) => void;
}) {
  const { chosen, isAll = false, onChange } = props;
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  const offered = [...knownItemsById.values()].filter(
    (item) => (props.withRemoved || !item.archived_at) && props.isOffered(item),
  );
  // This hides the `all` chip, too, as it stands in the same part.
  if (offered.length === 0) return null;
  return (
    <FormPart label={props.label} hint={props.hint}>
      <View style={styles.chips}>
        {props.all && <SelectChip label={props.all} selected={isAll} onPress={() => onChange([], !isAll)} />}
        {offered.map((item) => {
          const isChosen = chosen.includes(item.id);
          // Only the pressed id is taken out, so chosen ids that have no chip here survive a
          // press. With [a, b] chosen, pressing b sends [a], and pressing c sends [a, b, c].
          const others = chosen.filter((id) => id !== item.id);
          return (
            <SelectChip
              key={item.id}
              label={pickName(item, locale)}
              selected={isChosen}
              onPress={() => onChange(isChosen ? others : [...others, item.id], false)}
            />
          );
        })}
      </View>
    </FormPart>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
