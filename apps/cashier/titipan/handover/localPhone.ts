import { localIDPhone } from '@meradin/domain/contact/localIDPhone';

/** "0812 0000 142", as people read it to each other. */
export const localPhone = (phone: string | null): string =>
  localIDPhone(phone ?? '').replace(/^(0\d{3})(\d{4})(\d+)$/, '$1 $2 $3');
