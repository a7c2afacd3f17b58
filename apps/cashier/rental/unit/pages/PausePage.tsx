import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { IOSSwitch } from '../../../kit/controls/IOSSwitch';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { TextField } from '../../../kit/form/TextField';
import { Text } from '../../../kit/text/Text';
import { useRentalView } from '../../session/useRentalBoard';
import { PageFrame, PartLabel } from '../PageFrame';
import { closeUnitPage, usePageDraft } from '../unitPage';
import type { UnitPageProps } from './unitContext';

const REASONS = ['listrik', 'istirahat', 'perbaikan'] as const;
const MINUTES = [0, 10, 15, 30];

/** Stops the clock of one unit, or of all: in a power cut nobody plays. */
export function PausePage({ outletId, tableId, code, session, actions }: UnitPageProps) {
  const t = useT();
  const [{ reason, minutes, isAll }, change] = usePageDraft({ reason: '', minutes: 0, isAll: false });
  const running = useRentalView(outletId).sessions.filter(({ status }) => status === 'running');
  const go = () => {
    closeUnitPage();
    actions.pause(isAll ? running : [session], { reason, minutes });
  };
  return (
    <PageFrame
      code={code}
      tableId={tableId}
      title={t('rental.do.pause.title')}
      footer={
        <PrimaryCta
          testID="pause-go"
          label={
            isAll
              ? t('rental.do.pause.goAllTpl', { n: running.length })
              : t('rental.do.pause.goTpl', { code })
          }
          onPress={go}
        />
      }
    >
      {running.length > 1 && (
        <View style={styles.all}>
          <Text style={styles.label}>{t('rental.do.pause.allTpl', { n: running.length })}</Text>
          <IOSSwitch
            value={isAll}
            accessibilityLabel={t('rental.do.pause.allTpl', { n: running.length })}
            onValueChange={(next) => change({ isAll: next })}
          />
        </View>
      )}
      <PartLabel>{t('rental.do.pause.goesOn')}</PartLabel>
      <View style={styles.row}>
        {MINUTES.map((each) => (
          <SelectChip
            key={each}
            label={each === 0 ? t('rental.do.pause.never') : t('rental.minutesTpl', { n: each })}
            selected={minutes === each}
            onPress={() => change({ minutes: each })}
            style={styles.chip}
          />
        ))}
      </View>
      <PartLabel>{t('rental.do.pause.why')}</PartLabel>
      <View style={styles.wrap}>
        {REASONS.map((each) => {
          const text = t(`rental.do.pause.reason.${each}`);
          return (
            <SelectChip
              key={each}
              label={text}
              selected={reason === text}
              onPress={() => change({ reason: reason === text ? '' : text })}
            />
          );
        })}
      </View>
      <TextField
        value={reason}
        onChangeText={(text) => change({ reason: text })}
        placeholder={t('rental.do.pause.why')}
        accessibilityLabel={t('rental.do.pause.why')}
        maxLength={60}
        returnKeyType="done"
        onSubmitEditing={go}
      />
    </PageFrame>
  );
}

const styles = StyleSheet.create({
  all: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    minHeight: 48,
  },
  label: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  row: { flexDirection: 'row', gap: 8 },
  chip: { flex: 1, paddingHorizontal: 4 },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
