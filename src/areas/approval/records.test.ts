import { expect, test } from 'vitest'
import { toReply } from '@/http/reply'
import { bidsIn } from './records'

const bid = { ID: 'ZB01' }
test.each([
  [{ returnCode: '0', object: [bid] }, [bid]],
  [{ returnCode: '1', returnMessage: '共1条', object: [bid] }, [bid]],
  [{ returnCode: '0', object: null }, []],
  [{ returnCode: '500', returnMessage: '忙', object: null }, undefined],
  [{ returnCode: '0' }, undefined],
  [{ returnCode: '0', object: '暂无待办' }, undefined],
])('%j holds the bids %j', (reply, bids) => expect(bidsIn(toReply(reply, { _state: 1, _errMsg: '' }))).toEqual(bids))
