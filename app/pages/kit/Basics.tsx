/*
 * Lays out samples of the basic controls: texts, buttons, tags, badges, pictures, progress, lines
 * and popovers. The component has no state and takes no props, so what it renders depends on the
 * constants here, the theme and the imported controls. Samples are grouped in titled sections,
 * with a wrapping row where several stand side by side. Many differ in a single prop, so that the
 * effect of that prop can be seen next to its neighbour.
 */
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  Avatar,
  Badge,
  BUTTON_TYPE,
  Button,
  DashLine,
  Desc,
  Dot,
  IconButton,
  Label,
  LineSeparator,
  LinkTag,
  MainTitle,
  Popover,
  ProgressView,
  Remark,
  StarRatingView,
  StateTag,
  Tag,
  Title,
} from '#/components';
import { Section, Wrap } from './Section';

/**
 * Serves three kinds of overflow: a title held to one line, a description held to two, and a
 * popover that gets no line limit. It has no spaces, so a line can break just between characters
 * or at the punctuation. Shortening it until it fits in one line would leave these samples showing
 * nothing about how long text is cut or wrapped.
 */
const LONG = '这是一段很长的课程名称，用来看看文字在一行里放不下的时候会不会好好地收起来，而不是把别的东西挤走';

/**
 * The two button rows walk through the entries of BUTTON_TYPE, so a type added there appears here
 * in both the filled and the ghost look without a change. The entry's name is both the React key
 * and the caption. Other samples are edge cases: a progress of NaN, which is what 0 / 0 gives for
 * a course without tasks, an avatar without a path, a badge without a child, and 1234 with the
 * limit turned off. The empty press handlers make a text pressable without any effect.
 */
export const Basics = () => (
  <>
    <Section title="文字 MainTitle · Title · Desc">
      <MainTitle title="高等数学（上）" />
      <Title title="第一章 函数与极限 Functions 2026" />
      <Desc text="课程学习时长数据为次日更新，请以教务系统公布的成绩为准。" />
      <Title title={LONG} numberOfLines={1} />
      <Desc text={LONG} numberOfLines={2} />
      <Title title="可以点的文字" onPress={() => {}} style={{ color: colors.BLUE }} />
    </Section>
    <Section title="按钮 Button · IconButton">
      <Wrap>
        {Object.entries(BUTTON_TYPE).map(([name, type]) => (
          <Button key={name} text={name} type={type} style={styles.button} />
        ))}
      </Wrap>
      <Wrap>
        {Object.entries(BUTTON_TYPE).map(([name, type]) => (
          <Button key={name} text={name} type={type} ghost style={styles.button} />
        ))}
      </Wrap>
      <Button text="提交" />
      <Wrap>
        <Button text="下载" iconName="download" style={styles.button} />
        <Button text="分享" iconName="share" ghost round={20} style={styles.button} />
        <Button text="小按钮" size={{ fontSize: sizes.SubtitleFont }} style={styles.small} />
        <Button text="不可用" type={BUTTON_TYPE.GRAY} disabled style={styles.button} />
        <Button text="发布" busy style={styles.button} />
        <IconButton icon="scan" label="扫一扫" />
      </Wrap>
    </Section>
    <Section title="标签 StateTag · Label · LinkTag">
      <Wrap>
        <StateTag text="答题中" color={colors.YELLOW} />
        <StateTag text="未开始" color={colors.BLUE} />
        <StateTag text="已完成" color={colors.GREEN} />
        <StateTag text="已截止" color={colors.RED} />
        <StateTag text="已拒绝" color={colors.PLACEHOLDER} />
      </Wrap>
      <Wrap>
        <Label text="可见" />
        <Label text="课程创建者" tinted />
        <LinkTag text="自主观看" onPress={() => {}} />
      </Wrap>
      <Remark text="*课程任务依托于备授课中的教学活动，需要在备授课目录中选择相应资源发布成学习任务。" />
    </Section>
    <Section title="标签 Tag · Dot · Badge">
      <Wrap>
        <Tag text="已发布" />
        <Tag text="禁言" style={{ borderColor: colors.RED }} textStyle={{ color: colors.RED }} />
        <Tag text="MOOC" style={{ borderColor: colors.GREEN }} textStyle={{ color: colors.GREEN }} />
        <Dot text="可见" color={colors.GREEN} />
        <Dot text="不可见" color={colors.RED} />
      </Wrap>
      <View style={styles.badges}>
        {[1, 25, 100].map((number) => (
          <Badge key={number} number={number}>
            <AppIcon.message size={28} color={colors.PLACEHOLDER} />
          </Badge>
        ))}
        <Badge number={1234} limit={false}>
          <AppIcon.message size={28} color={colors.PLACEHOLDER} />
        </Badge>
        <Badge dot>
          <AppIcon.xiaoxi size={28} color={colors.PLACEHOLDER} />
        </Badge>
        <Badge number={12} />
      </View>
    </Section>
    <Section title="图片 Avatar">
      <Wrap>
        <Avatar />
        <Avatar avatar="/static/logo/demo.svg" />
        <Avatar avatar="/static/logo/none.png" style={styles.portrait} />
      </Wrap>
    </Section>
    <Section title="进度与评分 ProgressView · StarRatingView">
      <ProgressView percent={33.3} style={styles.progress} />
      <ProgressView percent={Number.NaN} style={styles.progress} />
      <Wrap>
        <StarRatingView stars={3} starSpacing={3} />
        <StarRatingView stars={2} canPick starSize={30} starSpacing={8} />
      </Wrap>
    </Section>
    <Section title="线 LineSeparator · DashLine">
      <LineSeparator />
      <DashLine color={colors.BLUE} lineWidth={2} />
      <Wrap>
        <Title title="左" />
        <LineSeparator group style={{ height: 16 }} />
        <Title title="右" />
      </Wrap>
    </Section>
    <Section title="气泡 Popover">
      <View style={styles.ends}>
        <Popover text="次日更新预警数据" aria-label="说明">
          <AppIcon.info size={sizes.BigIcon} color={colors.PLACEHOLDER} />
        </Popover>
        <Popover text={LONG} aria-label="说明">
          <AppIcon.info size={sizes.BigIcon} color={colors.PLACEHOLDER} />
        </Popover>
      </View>
    </Section>
  </>
);

/**
 * The portrait's radius of 30 is half its side of 60, which makes it a circle; change the three
 * numbers together. The ends style pushes the two popovers to opposite edges, so their bubbles are
 * tried where there is little room on the left and on the right.
 */
const styles = StyleSheet.create({
  button: { paddingHorizontal: 14 },
  small: { paddingHorizontal: 10, paddingVertical: 4 },
  badges: { flexDirection: 'row', alignItems: 'center', gap: 40, paddingVertical: 8 },
  portrait: { width: 60, height: 60, borderRadius: 30 },
  progress: { height: 10, backgroundColor: colors.GRAY },
  ends: { flexDirection: 'row', justifyContent: 'space-between' },
});
