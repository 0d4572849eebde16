/** The home tab and the pages that it opens. */
export const home = {
  renderContent: {
    TeachingSpace: {
      onUserEdit: { title: '个人中心' },
      onEnterScan: { title: '扫一扫' },
      onShowSpaces: { title: '我的Orvia空间' },
      onFuncClick: ['我的课程', '我的文档', '发现', '任务提醒'],
      renderContent: {
        HomeHeaderBar: {
          renderUserInfo: { text: '自由用户' },
          renderClassInfo: { text1: '学习课程', text2: '授课课程' },
        },
        HomeFuncBar: {
          funcItem: ['我的课程', '我的文档', '任务提醒', '发现'],
        },
      },
      sub_page: {
        courseTaskRemind: {
          getListData: { text: '学习任务' },
          getSections: {
            sections: ['学习任务{{count}}', '批阅提醒{{count}}'],
          },
          renderHeader: {
            tabs: ['待批阅任务', '待完成学习任务'],
          },
          renderFilter: {
            title: '任务提醒（{{count}}）',
            DatePicker: { title: '任务截止时间', extra: '请选择时间' },
          },
          renderContent: {
            TaskRemindListView: {
              renderItem: { text1: '来自', text2: '截止时间：{{time}}' },
            },
          },
          render: { title: '任务提醒' },
          PickerItem: { text: '截止时间早于:' },
        },
        courseDiscover: {
          renderContent: {
            tabs: ['好课推荐（{{count}}）', '课程（{{count}}）'],
            DiscoverListView: {
              footer: { text: '查看更多' },
              renderItem: {
                DiscoverListItem: {
                  render: { text1: '学院：{{name}}', text2: '访问量：{{count}}' },
                },
              },
            },
          },
          render: {
            title: '发现',
            MoreRemindModal: { title: '请您到web端查看更多课程' },
          },
        },
        document: {
          renderContent: {
            source: ['我的文档', '最新', '我的收藏', '我的分享', '标签', '回收站'],
          },
          renderHeader: { title: '我的文档' },
          renderDocuments: {
            DocumentListView: {
              onPress: {
                password_modal: { title: '请输入阅读密码', placeholder: '密码' },
              },
            },
          },
        },
        course: {},
      },
    },
    SupervisionSpace: {
      onShowSpaces: { title: '我的Orvia空间' },
      onShowCourseDetail: { title: '{{siteName}}-课程建设情况' },
      renderContent: {
        tabs: ['未督导（{{total}}）', '已督导（{{total}}）'],
        SupervisionCourseItem: {
          render: { text: '课程建设情况' },
        },
      },
      renderHeader: { title: '督导的课程' },
      sub_page: {
        courseSupervisionBuild: {
          getResourceSiteGeneralData: {
            resourceTypeName: ['幻灯片资源', '白板资源', '其他资源'],
          },
          renderCourseDetail: {
            items: ['课程大纲', '教学计划', '教师简介', '考核方式'],
            status: { true: '已设置', false: '未设置' },
          },
          renderResourceDetail: {
            SupervisionResourceGrid: {
              renderHeader: { title: '课程资源情况', desc: '资源总数：' },
            },
          },
          renderStaticsDetail: {
            SupervisionStaticsGrid: {
              renderSurveyItem: {
                text1: '提交人次',
                text2: '批阅人次',
                items: [
                  { title: '作业', desc: '布置作业数量' },
                  { title: '测验', desc: '发布测验数量' },
                ],
              },
              renderDiscussItem: {
                text: '论坛',
                items: ['论坛主题数', '论坛发帖数', '论坛回帖数', '论坛点赞数'],
              },
              renderLearnItem: {
                text1: '学习时长',
                text2: '小时',
                items: ['学习总时长', '平均有效学习时长', 'web端学习总时长', '移动端学习总时长'],
              },
              renderHeader: { title: '课程空间建设情况' },
            },
          },
          render: { text: '去督导课程' },
        },
      },
    },
    ReviewSpace: {
      onShowSpaces: { title: '我的Orvia空间' },
      renderContent: {
        tabs: ['课程评审', '历史评审'],
        ReviewListView: {
          renderList: {
            tabs: ['未评审({{total}})', '已评审({{total}})'],
          },
          renderItem: {
            ReviewItem: {
              render: {
                text1: '评审课程',
                text2: '活动：{{name}}',
                text3: '评分：',
                text4: '课程学分：{{name}}',
                text5: '原等级：{{name}}',
                text6: '分组：{{name}}',
                text7: '院系：{{name}}',
                text8: '申报等级：{{name}}',
              },
            },
          },
          renderInfo: {
            ReviewInfo: {
              renderHeaderCard: { text1: '评审总课程数', text2: '已评审课程数', text3: '未评审课程' },
              renderInfo: { text1: '金课评审', text2: '目前已完成', text3: '个课程' },
            },
          },
        },
        ReviewHistoryListView: {
          render: {
            picker: { title: '金课评审' },
          },
        },
      },
      renderHeader: { title: '金课评审' },
      sub_page: {
        courseReviewDetail: {
          onToReview: { toast: '本活动批次评审阶段已结束', title: '{{name}}-评审' },
          getStepsData: { desc: '暂无数据' },
          renderReviewInfo: {
            text1: '申报等级：',
            text2: '当前状态：{{name}}',
            text3: '初评阶段起止时间：{{time1}} ~ {{time2}}',
            text4: '院系审核意见：{{name}}',
            text5: '评定等级：{{name}}',
            text6: '评定时间：{{name}}',
            empty: '暂无信息',
          },
          renderBottom: { text: '去评审' },
          sub_page: {
            reviewCourse: {
              renderContent: {
                tabs: ['评审课程', '评分细则'],
                ReviewCourse: {
                  onSubmitScore: { toast1: '提交成功', toast2: '提交失败' },
                  renderCard: {
                    ReviewCourseCard: { desc: '暂无说明', text1: '评分', text2: '评分描述' },
                  },
                  renderContent: {
                    ReviewCourseGrid: {
                      title: '{{name}}（总分:{{score}}）',
                      text1: '当前评审得分：',
                      text2: '分',
                      text3: '确认',
                    },
                  },
                  renderHeader: { title: '当前正在以{{name}}身份参与*****活动专家打分' },
                  render: {
                    ReviewDescModal: {
                      render: { title: '评价描述', placeholder: '请输入评价描述', btn1: '取消', btn2: '确认' },
                    },
                  },
                },
              },
              renderHeader: { title: '评审' },
            },
          },
        },
      },
    },
  },
} as const;
