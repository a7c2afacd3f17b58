/*
 * Gives each printer role its icon; the Record type demands one for every role.
 */
import { I, type IconComponent } from '../kit/icons/I';
import type { PrinterRole } from './roles';

export const ROLE_ICONS: Record<PrinterRole, IconComponent> = { receipt: I.Receipt, kitchen: I.ChefHat };
