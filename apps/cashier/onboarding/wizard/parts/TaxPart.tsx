import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { Text } from '../../../kit/text/Text';
import { ItemTaxChoices, TaxChoices } from '../../tax/TaxChoices';
import type { TaxExample } from '../../tax/useTaxExample';
import type { SetupAnswers } from '../answers';

type Tax = NonNullable<SetupAnswers['tax']>;

/** Nothing is chosen at first: a tax that nobody chose must not reach a guest. */
export function TaxPart(props: {
  outlet: Outlet;
  example: TaxExample;
  tax: Tax | null;
  onChange: (tax: Tax | null) => void;
}) {
  const t = useT();
  const { outlet, example, tax } = props;
  // Where dishes have prices already, the answer counts once it says what becomes of them.
  const [open, setOpen] = useState(tax?.answer ?? null);
  const asksForItems = open !== null && example.changesMenu(open);
  return (
    <View>
      <TaxChoices
        outlet={outlet}
        example={example}
        onPaper
        answer={open}
        onAnswer={(answer) => {
          setOpen(answer);
          props.onChange(example.changesMenu(answer) ? null : { answer, keepsItems: false });
        }}
      />
      {asksForItems && (
        <>
          <Text style={{ marginTop: 16, fontSize: 17, lineHeight: 22, fontWeight: '700' }}>
            {t('taxQuestion.items')}
          </Text>
          <ItemTaxChoices
            outlet={outlet}
            example={example}
            onPaper
            answer={open}
            keepsItems={tax ? tax.keepsItems : null}
            onKeepsItems={(keepsItems) => props.onChange({ answer: open, keepsItems })}
          />
        </>
      )}
    </View>
  );
}
