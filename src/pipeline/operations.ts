/*
 * Describes the server calls of the pipeline: the name of each, the subjects it shows or changes,
 * and mostly the rights it takes. Subjects are plain words that tie writes to reads, so a write
 * that changes `tasks` concerns what shows `tasks`. A misspelt subject would break that tie. Reads
 * stand mostly by themselves, while the writes are gathered in `projectTracking`.
 */
import { operation } from '../data/request/operation';
import { service } from '../data/request/service';

export const writers = ['PT_PROJECT_TRACKING_UPD'];
/**
 * Built from `writers`, so a right added there lets its holders read as well.
 */
export const readers = ['PT_PROJECT_TRACKING_INQ', ...writers];

export const opportunityList = operation({
  name: 'ProjectTrackingCommon.ProjectList',
  shows: ['opportunities'],
  required: ['TQ_LOC'],
});
export const reportList = operation({
  name: 'ProjectTrackingCommon.ProjectReportList',
  shows: ['opportunities', 'orders'],
  required: ['TQ_LOC', 'ROLLUP', 'PROJECT_TYPE'],
  params: { PIPELINE_REPORTS_ONLY: true },
});
export const taskList = operation({
  name: 'ProjectTrackingCommon.ProjectTaskList',
  shows: ['tasks'],
  required: ['PROJECT_CONTROL_NO'],
  count: 'total_count',
});
export const opportunitiesForOrder = operation({
  name: 'ProjectTrackingCommon.ProjectsForOrder',
  shows: ['opportunities'],
  count: 'total_count',
});
/**
 * It shows no subject. The detail page names the ones for which it asks again by itself, in its
 * own `counted`.
 */
export const opportunityDetail = operation({
  name: 'ProjectTrackingCommon.ProjectDetail',
  shows: [],
  answers: 'PROJECT_CONTROL_NO',
  rights: readers,
});
export const taskDetail = operation({
  name: 'ProjectTrackingCommon.ProjectTask',
  shows: ['tasks'],
  answers: 'TASK_ID',
  rights: readers,
});
export const linkedOrders = operation({
  name: 'ProjectTrackingCommon.ProjectOrderList',
  shows: ['opportunities', 'orders'],
  rights: readers,
});

/**
 * `adds` stands at the two calls that make a new record. `linkOrder` names `opportunities` alone,
 * which also reaches the reads here that show `orders`, since they show both.
 */
export const projectTracking = service({
  summary: operation({
    name: 'ProjectTrackingCommon.ProjectReportSummary',
    shows: ['opportunities', 'orders'],
    rights: readers,
  }),
  create: operation({
    name: 'ProjectTrackingCommon.CreateProject',
    changes: ['opportunities'],
    adds: true,
    rights: writers,
  }),
  update: operation({
    name: 'ProjectTrackingCommon.UpdateProject',
    changes: ['opportunities'],
    rights: writers,
  }),
  createTask: operation({
    name: 'ProjectTrackingCommon.CreateTask',
    changes: ['tasks'],
    adds: true,
    required: ['PROJECT_CONTROL_NO'],
    rights: writers,
    options: { failureMessage: 'There was a problem creating the task' },
  }),
  updateTask: operation({ name: 'ProjectTrackingCommon.UpdateTask', changes: ['tasks'], rights: writers }),
  linkOrder: operation({
    name: 'ProjectTrackingCommon.LinkOrderToProject',
    changes: ['opportunities'],
    rights: writers,
  }),
});
