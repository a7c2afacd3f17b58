export const texts = {
  'error.code.staffIsOwner': '店主始终保留在名单中，可以关闭“服务顾客”。',
  'error.code.staffAccountTaken': '{name}已使用该账号。',
};
