import { Platform } from 'react-native';
import { isEmpty } from '#/domain/json';
import type { ResourceNode } from '#/domain/records';
import type { TrackingPoint } from '#/domain/trackingPoints';
import { NodeType } from '#/domain/tree';
import { whenIdle } from '#/platform/idle';
import { getRootState, getRouter } from '#/session/navigation';
import { SystemApi } from './api';
import { getApiPrefix } from './prefix';
import { type Context, currentContext, getRootRouterName } from './referer';
import { inBackground } from './request';

/**
 * What users open and press, for the school's learning records. Nothing waits for these reports, and lost ones are
 * ignored.
 */

type Route = ReturnType<typeof getRouter>;
/** A report as pages write it; `path` is the way through the app's menus. */
export interface Report {
  id?: string;
  root?: string;
  path?: string;
  type?: string;
  name?: string;
  resource?: { id?: string; quote_id?: string; mimetype?: string };
}

const resourceTypes: Record<number, string> = {
  [NodeType.folder]: 'folder',
  [NodeType.note]: 'note',
  [NodeType.mindMap]: 'mindmap',
  [NodeType.file]: 'document',
  [NodeType.questions]: 'Q&A',
  [NodeType.discussion]: 'discussion',
  [NodeType.video]: 'streaming-video',
  [NodeType.teachingDesign]: 'teaching_design',
};
export const toLrsResourceType = (type = 0) => resourceTypes[type] ?? 'button';

const kinds: Record<string, string> = {
  websitebanner: '网站banner',
  mainsider: '主菜单',
  'resource-navigation-bar': '资源导航栏',
  table: '表格',
  labelpage: '标签页',
  list: '列表',
  folder: '文件夹',
  file: '文件',
  note: '文件',
  mindmap: '文件',
  document: '文件',
  'Q&A': '文件',
  discussion: '文件',
  'streaming-video': '文件',
  button: '按钮',
};
export const toLrsDefinitionName = (type = '', name = '') =>
  Object.hasOwn(kinds, type) ? `${kinds[type]}-${name}` : name;

const tab = (id: string, name: string, root: string): Report => ({ id, root, path: name, type: 'button', name });
const tabs: Record<string, Report> = {
  Home: tab('app-home', '首页', 'home'),
  Message: tab('message-center-entry', '消息中心', 'message'),
  Mine: tab('app-mine', '我的', 'mine'),
  Helper: tab('ov-fixed-box-robot', 'Orvia助手', 'robot'),
};

const pointFields = ({ id, definition }: TrackingPoint) => ({
  id,
  path: definition.extensions_directory,
  type: definition.extensions_type,
  name: definition.extensions_title,
});

const resourceOf = (node?: Partial<ResourceNode>) =>
  node?.id && {
    resource: { id: node.id, quote_id: node.quote_id, ...(node.type === NodeType.file && { mimetype: node.mimetype }) },
  };

/** An open resource is reported by its own id, however it was opened. */
function resourcePointId({ group, subgroup, node, document }: Context) {
  if (!node?.id || (!group?.id && !document?.length)) return undefined;
  const name = `${toLrsResourceType(node.type)}-${node.id}`;
  if (!group?.id) return `ta_mycourse_resource.${name}`;
  return subgroup?.id ? `subgroup-resource/${node.id}` : `group-resource-${name}`;
}

/** The report of the current page; `undefined` for pages without a title. */
export function transRoute(route: Route, { routes = [] }: ReturnType<typeof getRootState>, context: Context) {
  // The tabs lie at the bottom of the stack and have no title of their own.
  const params = routes.slice(1).map((page) => (page.params ?? {}) as { title?: string; point?: TrackingPoint });
  const { title = '', point } = params.at(-1) ?? {};
  if (!title.trim()) return tabs[route.name ?? ''];
  const fields = point?.id
    ? pointFields(point)
    : {
        id: route.key,
        path: params.map((page) => page.title ?? '').join('/'),
        type: toLrsResourceType(context.node?.type),
        name: title,
      };
  const id = resourcePointId(context) ?? fields.id;
  return { ...fields, id, root: getRootRouterName(context), ...resourceOf(context.node) };
}

export const transRouteByPoint = (point: TrackingPoint, context: Context): Report => ({
  ...pointFields(point),
  root: getRootRouterName(context),
  ...resourceOf(context.node),
});

/** Sends a report of a page, or one that a web page has written. */
export function buriedPoint(route: Route, report?: Report) {
  if (!report || !getApiPrefix('lrsApi')) return;
  const { id, root = '', path = '', type = '', name = '', resource } = report;
  const definition = {
    extensions_type: type,
    extensions_title: name,
    extensions_directory: path,
    name: toLrsDefinitionName(type, name),
    ...(!isEmpty(resource) && { extensions_resource: resource }),
  };
  const object = { contextRoute: route.name, id, definition, resHomeSubtypes: root, client_type: Platform.OS };
  void inBackground(() => SystemApi.buriedPoint({ object }));
}

/** Sends what the user did in a player, on a web page or with the assistant. */
export function buriedFront(type: string, params: object) {
  if (!getApiPrefix('lrsApi')) return;
  void inBackground(() => SystemApi.buriedFront({ type, params: { ...params, client_type: Platform.OS } }));
}

/** Reports a press, on the page where it happened. */
export function toBuriedPoint(point: TrackingPoint | undefined, context: Context = {}) {
  const route = getRouter();
  if (route.name && point?.id) whenIdle(() => buriedPoint(route, transRouteByPoint(point, context)));
}

/** Reports that a page has opened. */
export const reportPage = (route: Route) =>
  whenIdle(() => buriedPoint(route, transRoute(route, getRootState(), currentContext())));
