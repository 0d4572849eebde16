/** Choosing a school, signing in, passwords, spaces. */
export const auth = {
  school: {
    renderContent: { title: '请选择学校', other: '其他用户登录' },
    onSelectSchool: { toast1: '加载中...', toast2: '学校信息获取异常，请重新选择' },
    onSelectOther: { other: 'Orvia-其他用户', toast: '登录加载失败，请刷新重试' },
  },
  sign_in: {
    header: { select_school: '选择学校', school_name: 'Orvia-{{school_name}}' },
    content: {
      submit: '登录',
      sign_free: '一周内免登录',
      set_password: '忘记密码',
      user_agreement: { front: '用户勾选即代表同意', theme: '《隐私政策》' },
      other_sign: { title: '其他登录方式', sign_id_auth: '统一身份认证', sign_id_card: '账号密码登录' },
    },
    handle_submit: {
      info1: '账户名只能为手机号或者邮箱,请您按正确的格式输入!',
      info2: '请先勾选同意《Orvia用户协议》，再进行登录',
      info3: '登录中...',
    },
    handle_deal: { user_edit: '个人中心', teaching: '教学空间' },
    handle_checked_change: {
      alert: {
        title: '是否确定设置免登陆？',
        content:
          '为避免信息被篡改，强烈建议在教室或者其他公共场所\n第一、不勾选此项；\n第二、下课或者使用完后，一定要退出系统。',
        btn1: '一周内免登陆',
        btn2: '不设置免登陆',
      },
    },
    handle_login: { identity_select: '我的Orvia空间' },
    handle_push_user_agree_web: { title: '隐私政策' },
    handle_show_school_select: { school_select: '选择学校' },
  },
  set_password: {
    content: {
      title: '重置密码',
      submit: '确定',
      remind: '注意：找回密码必须通过手机找回。若未绑定手机号，需联系运维人员重置密码',
      mobile: { placeholder: '请输入手机号' },
      password: { placeholder: '请再次输入密码' },
    },
    handle_submit: { info1: '手机号', info2: '请您按正确的格式输入手机号!' },
    handle_get_code: { info1: '手机号', info2: '请您按正确的格式输入手机号!' },
  },
  sign_id_auth: {
    header: { title: '统一身份认证', school_name: 'Orvia-{{school_name}}' },
    content: {
      submit: '登录',
      sign_free: '一周内免登录',
      username: { placeholder: '请输入用户名' },
      user_agreement: { front: '用户勾选即代表同意', theme: '《隐私政策》' },
    },
    component_did_mount: { info1: '自由用户' },
    handle_submit: {
      info: '学校不能为空',
      info1: '用户名不能为空',
      info2: '密码不能为空',
      info3: '用户名',
      info4: '请先勾选同意《Orvia用户协议》，再进行登录',
      info5: '登录中...',
    },
    handle_checked_change: {
      alert: {
        title: '是否确定设置免登陆？',
        content:
          '为避免信息被篡改，强烈建议在教室或者其他公共场所，第一、不勾选此项；第二、下课或者使用完后，一定要退出系统。',
        btn1: '一周内免登陆',
        btn2: '不设置免登陆',
      },
    },
    handle_deal: { user_edit: '个人中心', teaching: '教学空间' },
    handle_login: { identity_select: '我的Orvia空间' },
    handle_push_user_agree_web: { title: '隐私政策' },
  },
  sign_id_card: {
    header: { title: '账号密码登录', school_name: 'Orvia-{{school_name}}' },
    content: {
      submit: '登录',
      sign_free: '一周内免登录',
      set_password: '忘记密码',
      username: { placeholder: '请输入账号' },
      user_agreement: { front: '用户勾选即代表同意', theme: '《隐私政策》' },
    },
    component_did_mount: { info1: '自由用户' },
    handle_submit: {
      info: '学校不能为空',
      info1: '密码不能为空',
      info2: '请先勾选同意《Orvia用户协议》，再进行登录',
      info3: '登录中...',
    },
    handle_deal: { user_edit: '个人中心', teaching: '教学空间' },
    handle_checked_change: {
      alert: {
        title: '是否确定设置免登陆？',
        content:
          '为避免信息被篡改，强烈建议在教室或者其他公共场所，第一、不勾选此项；第二、下课或者使用完后，一定要退出系统。',
        btn1: '一周内免登陆',
        btn2: '不设置免登陆',
      },
    },
    handle_login: { identity_select: '我的Orvia空间' },
    handle_push_user_agree_web: { title: '隐私政策' },
  },
  modify_pass: {
    render: {
      title: '设置密码',
      placeholder: '请再次输入密码',
      text: '注：此密码将统一用于各种方式的登录',
      btn1: '确定',
      btn2: '跳过',
    },
  },
  identity_select: {
    onSelectSpaces: { toast: '移动端暂未开放{{name}}，请去web端查看。' },
    renderContent: {
      text1: '用户{{nickname}}（{{realname}}）在本系统中拥有多个角色，请选择一个角色进入相应的空间',
      text2: '暂无数据',
    },
    render: { title: '我的Orvia空间' },
  },
  common: {
    username: { placeholder: '请输入手机号/邮箱' },
    password: { placeholder: '请输入密码' },
  },
} as const;
