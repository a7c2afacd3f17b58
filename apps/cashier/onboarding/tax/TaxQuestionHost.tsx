import { useEffect } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { AnimatedModalCard } from '../../kit/modal/AnimatedModalCard';
import { AppModal } from '../../kit/modal/AppModal';
import { PhonePage } from '../../kit/phone/PhonePage';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { closeTaxQuestion, useTaxQuestionOpen } from '../../shell/taxQuestion';
import { TaxQuestion } from './TaxQuestion';

/** Draws the question about taxes once somebody asks for it. */
export function TaxQuestionHost() {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const window = useWindowDimensions();
  const outlet = useTillOutlet();
  const mayAnswer = useCan('settings.tax.edit');
  const isOpen = useTaxQuestionOpen();
  // The next person at this till hasn't asked for it.
  useEffect(() => closeTaxQuestion, []);

  if (!isOpen || !outlet || !mayAnswer) return null;
  const label = t('taxQuestion.name');
  if (isPhone) {
    return (
      <PhonePage open isBare title={label} onClose={closeTaxQuestion}>
        <TaxQuestion outlet={outlet} onClose={closeTaxQuestion} />
      </PhonePage>
    );
  }
  return (
    <AppModal visible label={label} onRequestClose={closeTaxQuestion}>
      <AnimatedModalCard>
        <View
          style={[
            styles.card,
            { maxHeight: window.height - 48 },
            { backgroundColor: theme.modalSurface, boxShadow: theme.sheetShadow },
          ]}
        >
          <TaxQuestion outlet={outlet} onClose={closeTaxQuestion} />
        </View>
      </AnimatedModalCard>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  card: { width: 520, borderRadius: 24, overflow: 'hidden' },
});
