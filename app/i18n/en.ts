/** Placeholders, until somebody translates the app. */
export const en = {
  app: {},
  home: { home: { title: '首页' } },
  auth: { signIn: {} },
  mine: {
    content: {
      list: {
        item1: '个人数据看板',
        item2: 'Orvia助手',
        item3: '反馈&建议',
        item4: '检查更新',
        item5: '当前版本',
      },
    },
    sub_page: {},
  },
  message: { title: '消息中心' },
} as const;
