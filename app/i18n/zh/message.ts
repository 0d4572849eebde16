/** The message centre. */
export const message = {
  renderHeader: { title: '消息中心' },
  renderChannel: {
    MessageChannel: {
      DATA: [
        { title: '待办事项' },
        { title: '任务通知' },
        { title: '课程公告' },
        { title: '个人消息' },
        { title: '系统消息' },
      ],
    },
  },
  sub_page: {
    msgContent: {
      onEnterMsgDetail: {
        title: ['任务通知', '课程公告', '待办事项', '系统消息', '个人消息'],
      },
      onEnterMemberAdd: { title: '添加新成员' },
      onAcceptPress: {
        toast: '移动端暂不支持处理该消息类型',
        assign_modal: { title: '选择班级' },
      },
      onDeleteMsg: {
        alert: { title: '提示', content: '是否删除此消息?', btn1: '取消', btn2: '确定' },
      },
      onGetNoticeType: {
        title: ['任务通知', '课程公告', '待办事项', '系统消息', '个人消息'],
        toast: {
          task: '暂无任务通知消息',
          course: '暂无课程公告消息',
          todo: '暂无待办事项消息',
          sys: '暂无系统消息',
          person: '暂无个人消息',
        },
      },
      onDeleteAll: {
        alert: {
          title: '警告',
          content: '删除全部{{title}}的消息后不可恢复，确定要删除全部{{title}}吗？',
          btn1: '取消',
          btn2: '确定',
        },
      },
      onReadAll: {
        alert: { title: '请确认', content: '是否确定要将所有{{title}}标记为已读？', btn1: '取消', btn2: '确定' },
      },
      renderList: {
        MessageList: {
          getMsgEmptyTitle: {
            unRead: '未读的',
            unDeal: '未处理的',
            switch: {
              todo: '暂无{{onlyUnread}}待办事项',
              task: '暂无{{onlyUnread}}任务通知',
              course: '暂无{{onlyUnread}}课程公告',
              sys: '暂无{{onlyUnread}}系统消息',
              person: '暂无{{onlyUnread}}个人消息',
              default: '暂无消息',
            },
          },
          renderItem: {
            btn1: '同意',
            btn2: '拒绝',
            btn3: '删除',
            text1: '去课程中处理',
            text3: '前往评价活动',
            text2: { true: '已同意', false: '已拒绝' },
          },
        },
      },
      render: {
        MsgOperationModal: {
          render: {
            text1: '列表选项',
            text2: '仅保留三十天内的消息',
            text3: '仅看未处理',
            text4: '仅看未读',
            text5: '全部已读',
            text6: '全部清除',
          },
        },
      },
    },
    msgDetail: {
      onDeleteMsg: {
        alert: { title: '提示', content: '是否删除此消息？', btn1: '取消', btn2: '确定' },
      },
      onEnterTask: { title: '任务' },
      onAcceptPress: {
        toast: '移动端暂不支持处理该消息类型',
        assign_modal: { title: '选择班级' },
      },
      onEnterMemberAdd: { title: '添加新成员' },
      renderContent: { btn1: '前往任务', btn2: '同意', btn3: '拒绝', btn4: '去课程中处理', btn5: '前往评价活动' },
      renderHeader: { btn: '删除' },
    },
  },
} as const;
