import type { Outlet } from '@meradin/wire/outlet/outlets';
import { View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { Text } from '../../../kit/text/Text';
import { ItemTaxChoices, TaxChoices } from '../../tax/TaxChoices';
import type { TaxExample } from '../../tax/useTaxExample';
import type { SetupAnswers } from '../answers';

type Tax = NonNullable<SetupAnswers['tax']>;

/**
 * Nothing is chosen at first: a tax that nobody chose must not reach a guest. Where something has its price already, the
 * answer counts once it says what becomes of that.
 */
export function TaxPart(props: {
  outlet: Outlet;
  example: TaxExample;
  tax: Tax | null;
  onChange: (tax: Tax) => void;
}) {
  const t = useT();
  const { outlet, example, tax, onChange } = props;
  return (
    <View>
      <TaxChoices
        outlet={outlet}
        example={example}
        onPaper
        answer={tax?.answer ?? null}
        onAnswer={(answer) => onChange({ answer, keepsItems: example.changesMenu(answer) ? null : false })}
      />
      {tax && example.changesMenu(tax.answer) && (
        <>
          <Text style={{ marginTop: 16, fontSize: 17, lineHeight: 22, fontWeight: '700' }}>
            {t('taxQuestion.items')}
          </Text>
          <ItemTaxChoices
            outlet={outlet}
            example={example}
            onPaper
            answer={tax.answer}
            keepsItems={tax.keepsItems}
            onKeepsItems={(keepsItems) => onChange({ ...tax, keepsItems })}
          />
        </>
      )}
    </View>
  );
}
