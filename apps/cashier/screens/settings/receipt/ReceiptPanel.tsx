import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { HALAL_CERT_BODIES, patchTenant, type ReceiptConfig } from '../../../api/payment/receiptConfig';
import { useCurrentLang, useT } from '../../../i18n/I18nProvider';
import { LANG_ORDER, langToLocale } from '../../../i18n/lang';
import { FilterChip } from '../../../kit/controls/FilterChip';
import { TextAreaField } from '../../../kit/form/TextAreaField';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { Field, FieldGrid } from '../../../kit/settings/Field';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { LogoPick } from '../../../onboarding/logo/LogoPick';
import { useReceiptConfig } from '../../../payment/useReceiptConfig';
import { effectivePrintLangSync } from '../../../printer/printLang';
import { useEverywhere } from '../../../shell/useEverywhere';
import { useSectionDraft } from '../useSectionDraft';
import { SampleReceipt } from './SampleReceipt';

const MOST_LINES = 10;
const LONGEST_LINE = 80;

type Edited = Pick<
  ReceiptConfig,
  | 'titleLine'
  | 'footerThankYou'
  | 'footerExtraLines'
  | 'showOutletAddress'
  | 'showTaxBreakdown'
  | 'printLogo'
  | 'showCashierName'
  | 'showStaff'
  | 'tipBase'
  | 'showTableNumber'
  | 'secondaryNameLangs'
  | 'showHalalBadge'
  | 'halalCertBody'
>;

async function save(changes: Partial<Edited>) {
  const { titleLine, footerThankYou, printLogo, showCashierName, showTableNumber, secondaryNameLangs } =
    changes;
  const { showHalalBadge, halalCertBody, showStaff, tipBase } = changes;
  const { footerExtraLines, showOutletAddress, showTaxBreakdown } = changes;
  await patchTenant({
    receipt_config: {
      title_line: titleLine,
      footer_thank_you: footerThankYou,
      footer_extra_lines: footerExtraLines?.map((line) => line.trim()).filter(Boolean),
      show_outlet_address: showOutletAddress,
      show_tax_breakdown: showTaxBreakdown,
      print_logo: printLogo,
      show_cashier_name: showCashierName,
      show_staff: showStaff,
      tip_base: tipBase,
      show_table_number: showTableNumber,
      show_halal_badge: showHalalBadge,
      secondary_name_langs: secondaryNameLangs && [...secondaryNameLangs],
    },
    ...(halalCertBody && { default_halal_status: 'certified', halal_certificate_body: halalCertBody }),
  });
}

/** What the business's receipts say, with one to look at. */
export function ReceiptPanel() {
  const t = useT();
  const lang = useCurrentLang();
  const everywhere = useEverywhere();
  const outlet = useTillOutlet();
  const config = useReceiptConfig();
  const [draft, edit] = useSectionDraft<Edited>(t('receiptSettings.panel'), edited(config), save);
  const isFnb = outlet?.vertical === 'fnb';
  const isService = outlet?.vertical === 'service';
  const printed = langToLocale(effectivePrintLangSync(lang));
  const others = LANG_ORDER.filter((each) => langToLocale(each) !== printed);
  const { secondaryNameLangs: langs } = draft;
  const toggle = (locale: string) =>
    edit({
      secondaryNameLangs: langs.includes(locale)
        ? langs.filter((each) => each !== locale)
        : [...langs, locale],
    });
  return (
    <View style={styles.parts}>
      <View style={styles.form}>
        <SettingsCard icon={I.Receipt} title={t('receiptSettings.texts')} desc={everywhere()}>
          <FieldGrid>
            <Field flex label={t('receiptSettings.title')}>
              <TextField
                value={draft.titleLine}
                onChangeText={(titleLine) => edit({ titleLine })}
                placeholder={t('receiptSettings.titleHint')}
                accessibilityLabel={t('receiptSettings.title')}
                maxLength={80}
              />
            </Field>
            <Field flex label={t('receiptSettings.footer')} hint={t('receiptSettings.footerHint')}>
              <TextAreaField
                value={draft.footerThankYou}
                onChangeText={(footerThankYou) => edit({ footerThankYou })}
                placeholder={t('slip.thanks')}
                accessibilityLabel={t('receiptSettings.footer')}
                maxLength={300}
              />
            </Field>
            <Field flex label={t('receiptSettings.extra')} hint={t('receiptSettings.extraHint')}>
              <TextAreaField
                value={draft.footerExtraLines.join('\n')}
                onChangeText={(text) =>
                  edit({
                    footerExtraLines: text
                      .split('\n')
                      .slice(0, MOST_LINES)
                      .map((line) => line.slice(0, LONGEST_LINE)),
                  })
                }
                placeholder={t('receiptSettings.extraPlaceholder')}
                accessibilityLabel={t('receiptSettings.extra')}
              />
            </Field>
          </FieldGrid>
        </SettingsCard>
        <SettingsCard title={t('receiptSettings.facts')}>
          <View style={styles.logo}>
            <LogoPick hasLogo={config.logoBitmap58 !== ''} />
          </View>
          {config.logoBitmap58 !== '' && (
            <ToggleRow
              label={t('receiptSettings.logo')}
              value={draft.printLogo}
              onChange={(printLogo) => edit({ printLogo })}
            />
          )}
          <ToggleRow
            label={t('receiptSettings.address')}
            value={draft.showOutletAddress}
            onChange={(showOutletAddress) => edit({ showOutletAddress })}
          />
          <ToggleRow
            label={t('receiptSettings.taxes')}
            desc={t('receiptSettings.taxesDesc')}
            value={draft.showTaxBreakdown}
            onChange={(showTaxBreakdown) => edit({ showTaxBreakdown })}
          />
          <ToggleRow
            label={t('receiptSettings.cashier')}
            value={draft.showCashierName}
            onChange={(showCashierName) => edit({ showCashierName })}
            last={!isFnb && !isService}
          />
          {isService && (
            <ToggleRow
              label={t('receiptSettings.staff')}
              value={draft.showStaff}
              onChange={(showStaff) => edit({ showStaff })}
            />
          )}
          {isService && (
            <SettingsRow label={t('receiptSettings.tipBase')} desc={t('receiptSettings.tipBaseDesc')} last>
              <Segmented
                options={[
                  { id: 'service', label: t('receiptSettings.tipBase.service') },
                  { id: 'all', label: t('receiptSettings.tipBase.all') },
                ]}
                value={draft.tipBase}
                onChange={(tipBase) => edit({ tipBase })}
              />
            </SettingsRow>
          )}
          {isFnb && (
            <>
              <ToggleRow
                label={t('receiptPaper.halal')}
                desc={t('receiptPaper.halalDesc')}
                value={draft.showHalalBadge}
                onChange={(showHalalBadge) =>
                  edit({
                    showHalalBadge,
                    halalCertBody: showHalalBadge
                      ? draft.halalCertBody || HALAL_CERT_BODIES[0]
                      : config.halalCertBody,
                  })
                }
              />
              {draft.showHalalBadge && (
                <SettingsRow label={t('receiptPaper.halalBody')}>
                  <Segmented
                    options={HALAL_CERT_BODIES.map((id) => ({ id, label: id }))}
                    value={HALAL_CERT_BODIES.find((id) => id === draft.halalCertBody) ?? HALAL_CERT_BODIES[0]}
                    onChange={(halalCertBody) => edit({ halalCertBody })}
                  />
                </SettingsRow>
              )}
              <ToggleRow
                label={t('receiptSettings.table')}
                value={draft.showTableNumber}
                onChange={(showTableNumber) => edit({ showTableNumber })}
              />
              <SettingsRow label={t('receiptSettings.langs')} desc={t('receiptSettings.langsDesc')} last>
                {others.map((each) => (
                  <FilterChip
                    key={each}
                    label={each}
                    active={langs.includes(langToLocale(each))}
                    onPress={() => toggle(langToLocale(each))}
                  />
                ))}
              </SettingsRow>
            </>
          )}
        </SettingsCard>
      </View>
      <SampleReceipt brand={{ ...config, ...draft }} />
    </View>
  );
}

const edited = ({
  titleLine,
  footerThankYou,
  footerExtraLines,
  showOutletAddress,
  showTaxBreakdown,
  printLogo,
  showCashierName,
  showStaff,
  tipBase,
  showTableNumber,
  secondaryNameLangs,
  showHalalBadge,
  halalCertBody,
}: ReceiptConfig): Edited => ({
  titleLine,
  footerThankYou,
  footerExtraLines,
  showOutletAddress,
  showTaxBreakdown,
  printLogo,
  showCashierName,
  showStaff,
  tipBase,
  showTableNumber,
  secondaryNameLangs,
  showHalalBadge,
  halalCertBody,
});

const styles = StyleSheet.create({
  parts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: 16 },
  form: { flexGrow: 1, flexBasis: 340, maxWidth: '100%', minWidth: 0, gap: 16 },
  logo: { paddingTop: 16, paddingBottom: 4 },
});
