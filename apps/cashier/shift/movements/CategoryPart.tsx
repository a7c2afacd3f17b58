import { asVertical } from '@meradin/domain/outlet/vertical';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { FormPart } from '../../kit/form/FormPart';
import { MutedText } from '../../kit/text/Text';
import { Choices } from './Choices';
import { categoryLabel } from './purposes';
import { useExpenseCategories } from './useExpenseCategories';

/** What kind of cost it is. */
export function CategoryPart(props: {
  outletId: string;
  chosen: string | undefined;
  disabled: boolean;
  onPick: (id: string) => void;
  /** Of what is said about the chosen one: behind the keys nobody would read it. */
  placeOf: ((category: string) => Pick<ViewProps, 'onLayout'>) | undefined;
}) {
  const t = useT();
  const categories = useExpenseCategories();
  const outlet = useOutlets().find(({ id }) => id === props.outletId);
  const chosen = categories.find(({ id }) => id === props.chosen);
  return (
    <>
      <FormPart label={t('pg.category')}>
        <Choices
          of={categories.map((category) => ({ id: category.id, label: categoryLabel(category, t) }))}
          chosen={props.chosen}
          disabled={props.disabled}
          onPick={props.onPick}
        />
      </FormPart>
      {/* Whoever serves gets their tips with the commission, and would get this one twice. */}
      {chosen?.key === 'tip' && asVertical(outlet?.vertical) === 'service' && (
        <View {...props.placeOf?.(chosen.id)} style={styles.hint}>
          <MutedText style={styles.text}>{t('pg.tipByName')}</MutedText>
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  hint: { marginTop: -12, paddingBottom: 20 },
  text: { fontSize: 13, lineHeight: 18 },
});
