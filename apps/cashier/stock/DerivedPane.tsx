/*
 * Shows the stock of an item whose figure follows from its ingredients, so it offers no keys for
 * typing one. The parent passes in the ingredient that runs out first, and the button hands that
 * row back through `onCount` for the parent to act on.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { SheetHeader } from '../kit/modal/SheetHeader';
import { SubText } from '../kit/text/Text';
import { EditButton } from './StockPad';
import type { StockRow } from './stockRows';
import { leftText, stockLine } from './stockTexts';

/** There are as many as the ingredients allow: whoever wants another figure counts the one that runs out first. */
export function DerivedPane(props: {
  row: StockRow;
  /**
   * Undefined when no ingredient can be named: the text then just says that the figure comes from
   * the recipe, and the count button is left out.
   */
  scarcest: StockRow | undefined;
  onCount: (scarcest: StockRow) => void;
  onClose: () => void;
}) {
  const t = useT();
  const { row, scarcest } = props;
  return (
    <>
      <SheetHeader
        title={row.name}
        subtitle={stockLine(t, row)}
        headerRight={<EditButton itemId={row.itemId} />}
        onClose={props.onClose}
        margin={16}
      />
      <View style={styles.content}>
        <SubText style={styles.about}>
          {scarcest
            ? t('stock.scarcestTpl', { name: scarcest.name, left: leftText(t, scarcest) })
            : t('stock.fromRecipe')}
        </SubText>
        {scarcest && (
          <PrimaryCta
            label={t('stock.countTpl', { name: scarcest.name })}
            onPress={() => props.onCount(scarcest)}
          />
        )}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  content: { gap: 16, paddingHorizontal: 16, paddingBottom: 16 },
  about: { fontSize: 15, lineHeight: 22 },
});
