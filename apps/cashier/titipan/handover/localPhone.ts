/** "0812 0000 142", as people read it to each other. */
export const localPhone = (phone: string | null): string =>
  phone?.replace(/^\+62/, '0').replace(/^(0\d{3})(\d{4})(\d+)$/, '$1 $2 $3') ?? '';
