import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { formatRelative } from '../kit/format/formatRelative';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { SubText, Text } from '../kit/text/Text';
import { useStore } from '../platform/createStore';
import { createQuestions } from '../session/approval/createQuestions';
import { entryQuantity, type StockEntry } from './stockDraft';
import { stockText } from './stockTexts';

const questions = createQuestions<readonly StockEntry[], 'save' | 'drop'>();

/** Whether what somebody had typed earlier is saved with the rest. */
export const askLeftBehind = questions.ask;

export function LeftBehindSheet() {
  const t = useT();
  const locale = useLocale();
  const asked = useStore(questions.asked);
  useEffect(questions.host, []);
  if (!asked) return null;
  const { question, answer } = asked;
  return (
    <ModalSheet
      title={t('stock.leftBehind.title')}
      subtitle={t('stock.leftBehind.hint')}
      onClose={() => answer(null)}
      footer={
        <View style={styles.buttons}>
          <GhostButton style={styles.drop} onPress={() => answer('drop')}>
            {t('stock.leftBehind.drop')}
          </GhostButton>
          <PrimaryCta
            style={styles.save}
            label={t('stock.leftBehind.save')}
            onPress={() => answer('save')}
            testID="stock-left-behind"
          />
        </View>
      }
    >
      {question.map((entry) => (
        <View key={entry.variantId} style={styles.row}>
          <View style={styles.texts}>
            <Text numberOfLines={2} style={styles.name}>
              {entry.name}
            </Text>
            {entry.at && (
              <SubText style={styles.when}>
                {formatRelative(new Date(entry.at).toISOString(), t, locale)}
              </SubText>
            )}
          </View>
          <Text style={styles.figure}>
            {t(`stock.intent.${entry.intent}`)} {stockText(t, entryQuantity(entry) ?? 0, entry.baseUnit)}
          </Text>
        </View>
      ))}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  buttons: { flex: 1, flexDirection: 'row', gap: 8 },
  drop: { flex: 1 },
  save: { flex: 2 },
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  when: { fontSize: 13, lineHeight: 18 },
  figure: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
