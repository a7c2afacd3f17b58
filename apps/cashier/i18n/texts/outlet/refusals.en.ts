/*
 * Gives the English sentences for error codes raised around an outlet's setup: names, tax numbers,
 * modules, pictures, onboarding and changes of business type. A key is the prefix error.code plus
 * the code itself, so the code alone is enough to find its sentence. The Indonesian table comes in
 * as a type, which leaves nothing of it in the running program.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * Limits such as 80 letters, 15 or 16 digits, 4,000 pixels and 75% are plain text here, so a
 * changed limit needs new wording in every language that quotes it. {item} is a slot to be filled
 * and must keep its spelling. The two Blocked sentences point to a reason “above”, so they suit a
 * screen that shows it there.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.moduleOff': 'This feature isn’t switched on at this outlet.',
  'error.code.hiburanSettingsChanged': 'The entertainment tax settings were just changed. Reload first.',
  'error.code.outletNameRequired': 'Enter the name of the outlet first.',
  'error.code.outletNameTooLong': 'The name of the outlet is too long.',
  'error.code.outletInvalid': 'Something here can’t be right. Check it, then save again.',
  'error.code.tenantNameTooLong': 'The name of the business is too long. 80 letters at most.',
  'error.code.businessNameIsEmail': 'That is an email address. Enter the name that customers know.',
  'error.code.legalNameRequired': 'Enter the legal name of the business first.',
  'error.code.legalNameTooLong': 'The legal name is too long.',
  'error.code.legalNameOwnerOnly': 'Only the owner can change the legal name and the tax number.',
  'error.code.npwpInvalid': 'A tax number (NPWP) has 15 or 16 digits. Check it again.',
  'error.code.courtSportUnknown': 'This sport isn’t known yet.',
  'error.code.imageTooWide': 'The picture is too large. The limit is 4,000 pixels a side.',
  'error.code.starterItemMissing': 'Add {item} as well: the package contains it.',
  'error.code.onboardingStepInvalid': 'This step isn’t known.',
  'error.code.hiburanRateInvalid': 'The rate can be 75% at most.',
  'error.code.verticalChangeBlocked': 'It can’t be changed now. See why above.',
  'error.code.verticalChangeStale': 'Somebody else has just changed it.',
  'error.code.serviceUpgradeBlocked': 'It can’t be changed yet. The reason stands above.',
  'error.code.serviceUpgradeStale': 'Something has changed since you opened this. Check again.',
  'error.code.samplesOnly': 'This is only a sample: nothing was sent.',
};
