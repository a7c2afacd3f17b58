import type { CatalogItem } from '@meradin/wire/catalog/items';
import { ScrollView, StyleSheet } from 'react-native';
import { Segment, SegmentTrack } from '../../../kit/controls/Segment';
import { MutedText } from '../../../kit/text/Text';
import { useSizeLabel } from '../../useSizeLabel';
import { selectableVariants } from '../../variantLabel';
import { useEditorText } from '../useEditorText';
import { chooseSize } from './recipeSize';
import type { SizeRecipe } from './recipeStore';

/** Beyond that many they would be too narrow to read. */
const SIDE_BY_SIDE = 3;

/** Each size has a recipe of its own. */
export function SizePicker(props: {
  item: CatalogItem;
  sizeId: string;
  recipes: ReadonlyMap<string, SizeRecipe>;
}) {
  const t = useEditorText();
  const sizeLabel = useSizeLabel();
  const sizes = selectableVariants(props.item.variants ?? []);
  if (sizes.length < 2) return null;
  const fits = sizes.length <= SIDE_BY_SIDE;
  const track = (
    <SegmentTrack role="radiogroup" style={fits && styles.track}>
      {sizes.map((size, at) => {
        const isEmpty = props.recipes.get(size.id)?.recipe?.rows.length === 0;
        return (
          <Segment
            key={size.id}
            role="radio"
            label={sizeLabel(size, at)}
            selected={size.id === props.sizeId}
            onPress={() => chooseSize(size.id)}
            trailing={
              isEmpty && (
                <MutedText numberOfLines={1} style={styles.empty}>
                  {t('recipe.noneYet')}
                </MutedText>
              )
            }
            style={fits && styles.share}
          />
        );
      })}
    </SegmentTrack>
  );
  if (fits) return track;
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} style={styles.track}>
      {track}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  track: { marginBottom: 12, flexGrow: 0 },
  share: { flex: 1 },
  empty: { flexShrink: 1, fontSize: 13, lineHeight: 18 },
});
