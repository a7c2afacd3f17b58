export const texts = {
  'titipanIssue.title': 'Laporkan masalah',
  'titipanIssue.kind.rusak': 'Rusak',
  'titipanIssue.kind.luntur': 'Luntur',
  'titipanIssue.kind.hilang': 'Hilang',
  'titipanIssue.kind.susut': 'Susut',
  'titipanIssue.kind.lainnya': 'Lainnya',
};
