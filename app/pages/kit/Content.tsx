/*
 * Lays out samples of content blocks: rows, cards, a bottom bar, the empty, failed and loading
 * states, and rich text. A single flag, the tick of one row, is the only state; most other presses
 * just show a toast. The sections that hold blocks with their own background take the page colour,
 * so that the edges of those blocks stay visible.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  Avatar,
  Badge,
  BarButton,
  BottomBar,
  CheckCircleItem,
  CustomSelect,
  Desc,
  EmptyListView,
  EmptyView,
  FailedLine,
  FailedView,
  HtmlView,
  IconButton,
  Label,
  LinkTag,
  LoadingView,
  QueryView,
  Row,
  Rows,
  SectionCard,
  StateTag,
} from '#/components';
import { toast_info } from '#/feedback/toast';
import { Section } from './Section';

/**
 * Shared by the failed views and both query views. It reports the press and changes nothing, so a
 * failed sample stays failed and can be pressed again.
 */
const retry = () => toast_info('重新加载');

/**
 * The rows go from full to bare: picture, mark, text and state first, then a title alone, so that
 * a missing part shows how the others close up. One title is longer than a line and has a control
 * at its side, to try which of them gives way. The two query views are given the busy and the
 * failed case separately, with the other flag false in each.
 */
export function Content() {
  // Two presses lead here. The circle hands its new value straight to the setter, while a press on
  // the rest of the row inverts the current one, so true becomes false either way. When it is
  // false, the row's style is false too, which React Native ignores, and the highlight disappears.
  const [checked, setChecked] = useState(true);
  return (
    <>
      <Section title="行 Rows · Row" style={styles.bare}>
        <Rows>
          <Row
            picture={<Avatar style={styles.avatar} />}
            title="王建国"
            isBold
            mark={<Label text="课程创建者" tinted />}
            text="工号: T2015038"
            onPress={() => toast_info('王建国')}
          />
          <Row
            picture={<Avatar style={styles.avatar} />}
            title="阿依努尔·买买提"
            isBold
            mark={<Desc text="学生" />}
            text={'学号: 2026010131\n班级: 数学2602班（师范方向）'}
            state={<StateTag text="禁言" color={colors.RED} />}
            onPress={() => toast_info('阿依努尔·买买提')}
          />
          <Row
            picture={<Avatar style={styles.avatar} />}
            title="方一鸣"
            isBold
            text="学号: 2026010102"
            control={<CheckCircleItem checked={checked} onPress={setChecked} size={20} aria-label="方一鸣" />}
            onPress={() => setChecked(!checked)}
            style={checked && { backgroundColor: colors.LIGHTYELLOW }}
          />
        </Rows>
        <Rows>
          <Row
            picture={<AppIcon.video_file size={32} color={colors.LIGHT3BLUE} />}
            title="用动画看懂极限的定义，以及它为什么对每一个工程师都很有用.mp4"
            control={<IconButton icon="more" label="更多" hitSlop={12} onPress={() => toast_info('更多')} />}
            onPress={() => toast_info('用动画看懂极限')}
          >
            <LinkTag text="自主观看" onPress={() => toast_info('自主观看')} />
            <Label text="可见" />
          </Row>
          <Row title="第01组" onPress={() => toast_info('第01组')} />
          <Row title="待办事项" state={<Badge number={3} />} onPress={() => toast_info('待办事项')} />
        </Rows>
      </Section>
      <Section title="块 SectionCard · BottomBar" style={styles.bare}>
        <SectionCard title="总体印象" control={<CustomSelect data={[{ label: '良好', value: 1 }]} value={1} />} />
        <SectionCard title="意见描述">
          <Desc text="课堂节奏紧凑，例题选得好。" />
        </SectionCard>
        <BottomBar>
          <BarButton text="新增" iconName="add" ghost />
          <BarButton text="开始上课" iconName="having_class" />
        </BottomBar>
      </Section>
      <Section title="空和失败 EmptyView · EmptyListView · FailedView · FailedLine · LoadingView" style={styles.clear}>
        <EmptyView title="内容为空" subTitle="点击'新增'按钮创建目录或添加课程资源吧" />
        <EmptyListView />
        <EmptyListView style={{ height: 80 }} />
        <FailedView subTitle="没有连上学校，请检查网络后重试" onRetry={retry} />
        <FailedLine text="部分数据加载失败" onRetry={retry} />
        <LoadingView />
      </Section>
      <Section title="答案 QueryView" style={styles.clear}>
        <QueryView busy failed={false} retry={retry} />
        <QueryView busy={false} failed retry={retry} />
      </Section>
      <Section title="富文本 HtmlView">
        <HtmlView html="<h3>第三周</h3><p>请先读<b>讲义</b>，再做<a href='https://example.com'>练习</a>。</p><ul><li>极限</li><li>连续</li></ul>" />
      </Section>
    </>
  );
}

/**
 * Bare drops the section's padding so that rows and cards reach its edges, whereas clear changes
 * the colour alone and keeps the padding.
 */
const styles = StyleSheet.create({
  clear: { backgroundColor: colors.BG },
  bare: { padding: 0, backgroundColor: colors.BG },
  avatar: { width: 40, height: 40, borderRadius: sizes.AvatarIcon },
});
